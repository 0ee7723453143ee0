import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import {
  Address,
  DataSeed,
  GeoLocation,
  ensureError,
  isAbortError,
  isAddress,
  isDictionary,
  isStringTrimmedNotEmpty,
} from '@sdk';
import { ValueChangeListener } from '@library/controls/value-change-listener';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { Icon } from '@library/kit/icon/icon';
import { LocationProviderType } from '@library/foundation/location/location-provider-type';
import { DataSearch } from '@library/data/data-search';
import { AddressAutocomplete } from '@library/inputs/address-autocomplete/address-autocomplete';
import { MapInput } from '@library/inputs/map-input/map-input';
import { Text } from '@library/inputs/text/text';
import { InputTK } from '../dictionary';
import { PartsBox } from '../parts-input/parts-box';
import { Answers, Part, PartKind, PartsInput, toPosition } from '../parts-input/parts-input';

const [half, whole] = ['col-1of2', 'col-1of1'];
/** What tells a place apart from others. */
const searched = ['address1', 'suburb', 'postcode', 'state', 'country'];

/** An address, line by line. With a maps service it can be searched, marked on a map and taken from the device. */
@Component({
  selector: 'kn-address-input',
  imports: [AddressAutocomplete, Icon, MapInput, PartsBox, Text, TranslatePipe, ValueChangeListener],
  templateUrl: './address-input.html',
})
export class AddressInput extends PartsInput {
  protected override readonly name = 'AddressComponent';
  protected override readonly kinds = [
    { key: 'address1', label: SmartFormsTK.AddressInputFieldLineOneLabel, width: whole },
    { key: 'address2', label: SmartFormsTK.AddressInputFieldLineTwoLabel, width: whole },
    { key: 'suburb', label: SmartFormsTK.AddressInputFieldSuburbLabel, width: half },
    { key: 'city', label: SmartFormsTK.AddressInputFieldCityLabel, width: half },
    { key: 'state', label: SmartFormsTK.AddressInputFieldStateLabel, width: half },
    { key: 'postcode', label: SmartFormsTK.AddressInputFieldPostcodeLabel, width: half },
    { key: 'country', label: SmartFormsTK.AddressInputFieldCountryLabel, width: half },
    { key: 'map', label: SmartFormsTK.AddressInputFieldMapLabel, width: whole },
  ];
  protected readonly inputTK = InputTK;
  protected readonly hasMaps = this.location.type === LocationProviderType.Google;
  protected readonly suggestions = new DataSearch(async (text) => this.location.search?.(text));

  private readonly contextProvider = inject(ContextProvider);

  protected position = () => this.answers()['map'] as GeoLocation | undefined;
  protected textOf = ({ key }: Part) => this.answers()[key] as string | undefined;

  override clear(): void {
    this.fill(undefined);
  }

  protected pick(suggestion: unknown): void {
    void this.geocode((suggestion as DataSeed)._display);
  }

  /** Marks what was typed on the map. The service does not know every line: the others stay. */
  protected findLocation(): void {
    const answers = this.answers();
    const text = searched.map((key) => answers[key]).filter(isStringTrimmedNotEmpty);
    void this.geocode(text.join(' '), this.toRecord(answers));
  }

  /** Writes the address of the marker. */
  protected async findAddress(): Promise<void> {
    const position = this.position();
    if (!position) return this.say(InputTK.AddressInputErrorNoMarkerPosition);
    const find = async () => this.location.findAddress?.(position);
    const take = (found?: Address) => found && this.fill({ ...this.toRecord(this.answers()), ...found });
    await this.node.answer.later(find(), take).catch(() => null);
  }

  protected override split(content: unknown): Answers {
    const address = isDictionary(content) ? content : { formattedAddress: content };
    const { lat, lng, zoom, ...texts } = address;
    return { ...texts, ...this.toFirstLine(texts), map: toPosition({ lat, lng, zoom }) };
  }

  /** An address that was kept as one text would look like none. */
  private toFirstLine({ formattedAddress, ...texts }: Answers): Answers {
    const isLine = ({ key }: PartKind) => key !== 'map' && this.field.visibleFields.includes(key);
    const lines = this.kinds.filter(isLine).map(({ key }) => key);
    const isOneText = lines.length && formattedAddress && !lines.some((key) => texts[key]);
    return isOneText ? { [lines[0]]: formattedAddress } : {};
  }

  protected override join(answers: Answers): Address | undefined {
    const { formattedAddress, ...texts } = filledTexts(answers);
    const isShown = (key: string) => this.parts.some((part) => part.key === key);
    // Beside what the user edits, the rest would soon be out of date.
    const isFromDevice = !this.parts.length;
    const address = {
      ...(isFromDevice && formattedAddress && { formattedAddress }),
      ...texts,
      ...((this.guard || isShown('map')) && (answers['map'] as GeoLocation | undefined)),
    };
    const hasText = isFromDevice || Object.keys(texts).some(isShown);
    return hasText && isAddress(address) ? address : undefined;
  }

  protected override change(key: string, answer: unknown): void {
    this.report({ ...this.answers(), [key]: answer });
  }

  protected override async findDevice(): Promise<Address> {
    const position = await this.location.locate();
    return { ...position, ...(await this.location.findAddress?.(position)) };
  }

  private async geocode(text: string, former?: Address): Promise<void> {
    const { region = 'AU' } = this.contextProvider.get();
    try {
      const find = async () => this.location.findLocation?.(text, region);
      const take = (found?: Address) => found && this.fill({ ...former, ...found });
      if (text) await this.node.answer.later(find(), take);
    } catch (error) {
      if (!isAbortError(error)) this.toasts.error(ensureError(error).message);
      return;
    }
    const hasText = this.parts.some((part) => part.key !== 'map' && this.textOf(part));
    if (!hasText) this.say(InputTK.AddressInputErrorInsufficientDataToLocate);
  }

  private toRecord(answers: Answers): Address {
    return { ...filledTexts(answers), ...(answers['map'] as GeoLocation | undefined) };
  }

  private say(key: string): void {
    this.toasts.error(this.text(key));
  }
}

const filledTexts = (answers: Answers): Record<string, string> =>
  Object.fromEntries(Object.entries(answers).filter(isFilled));

const isFilled = (entry: [string, unknown]): entry is [string, string] => isStringTrimmedNotEmpty(entry[1]);
