/*
 * Edits an address as separate parts and fills them from lookups by text or by marker. The answers
 * are held by part, with the position under 'map', and toRecord flattens them into one address
 * when a lookup result has to be merged with them. Results are handed to fill, and the order of
 * the spreads there decides whether the found or the former value wins. Problems are told in
 * toasts.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Address, DataSeed, GeoLocation, ensureError, isAbortError, isStringTrimmedNotEmpty } from '@sdk';
import { ValueChangeListener } from '@library/controls/value-change-listener';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { Icon } from '@library/kit/icon/icon';
import { DataSearch } from '@library/data/data-search';
import { AddressAutocomplete } from '@library/inputs/address-autocomplete/address-autocomplete';
import { PlaceAnswers, filledTexts } from '@library/form-engine/places/place-answers';
import { MapInput } from '@library/inputs/map-input/map-input';
import { Text } from '@library/inputs/text/text';
import { InputTK } from '../dictionary';
import { PartsBox } from '../parts-input/parts-box';
import { Part, PartsInput } from '../parts-input/parts-input';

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
  /**
   * Each key is also the name under which answers holds the part. All hold text except 'map',
   * which holds a position, so code that reads texts has to leave it out.
   */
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
  protected readonly hasMaps = this.formService.hasMaps;
  /**
   * The search method is looked up on each call, and without one the result is undefined. Being
   * async, the function turns a thrown error into a rejected promise.
   */
  protected readonly suggestions = new DataSearch(async (text) => this.location.search?.(text));

  private readonly contextProvider = inject(ContextProvider);

  protected position = () => this.answers()['map'] as GeoLocation | undefined;
  protected textOf = ({ key }: Part) => this.answers()[key] as string | undefined;

  override clear(): void {
    this.fill(undefined);
  }

  protected pick(suggestion: unknown): void {
    // No former address is passed, so the lines of the place found replace all that was there.
    void this.geocode((suggestion as DataSeed)._display);
  }

  /** Marks what was typed on the map. The service does not know every line: the others stay. */
  protected findLocation(): void {
    const answers = this.answers();
    // Blank lines are left out and the rest are joined in the order of searched: '5 Quay' and
    // '0150' give '5 Quay 0150'.
    const text = searched.map((key) => answers[key]).filter(isStringTrimmedNotEmpty);
    void this.geocode(text.join(' '), this.toRecord(answers));
  }

  /** Writes the address of the marker. */
  protected async findAddress(): Promise<void> {
    const position = this.position();
    if (!position) return this.say(InputTK.AddressInputErrorNoMarkerPosition);
    const find = async () => this.location.findAddress?.(position);
    // The answers are read when the address arrives, and what was found is spread last: it
    // overwrites the city, but a second line it does not mention stays.
    const take = (found?: Address) => found && this.fill({ ...this.toRecord(this.answers()), ...found });
    await this.node.answer.later(find(), take).catch(() => null);
  }

  protected override change(key: string, answer: unknown): void {
    // Nothing but the marker says where it is.
    const isAlone = this.parts.length === 1 && key === 'map';
    // Spreading false adds nothing, so a lone map reports just its new position and drops any
    // older text. Otherwise the other parts are carried along.
    this.report({ ...(!isAlone && this.answers()), [key]: answer });
  }

  /** Where the position alone is known, what was typed is better. */
  protected override takeFound(place: Address): void {
    const isNamed = Object.keys(filledTexts({ ...place })).length > 0;
    // A place with only lat and lng keeps the typed lines and adds the position. One that also has
    // a city replaces them all.
    this.fill({ ...(!isNamed && this.toRecord(this.answers())), ...place });
  }

  private async geocode(text: string, former?: Address): Promise<void> {
    const { region = 'AU' } = this.contextProvider.get();
    try {
      const find = async () => this.location.findLocation?.(text, region);
      const take = (found?: Address) => found && this.fill({ ...former, ...found });
      // An empty text skips the lookup and goes straight to the check below, which tells the user
      // that there is too little to search by.
      if (text) await this.node.answer.later(find(), take);
    } catch (error) {
      // A lookup that was aborted ends silently. Either way the method returns, so that no second
      // message follows the first.
      if (!isAbortError(error)) this.toasts.error(ensureError(error).message);
      return;
    }
    // Read after the lookup, so lines it has just filled in count too. The map is skipped because
    // its answer is no text.
    const hasText = this.parts.some((part) => part.key !== 'map' && this.textOf(part));
    if (!hasText) this.say(InputTK.AddressInputErrorInsufficientDataToLocate);
  }

  private toRecord(answers: PlaceAnswers): Address {
    // For example, city 'Oslo' with a map of lat 5 and lng 10 becomes one flat object with city,
    // lat and lng. Without a marker the second spread adds nothing.
    return { ...filledTexts(answers), ...(answers['map'] as GeoLocation | undefined) };
  }

  private say(key: string): void {
    this.toasts.error(this.text(key));
  }
}
