import { Injector, inject, signal } from '@angular/core';
import { Address, FieldType, GeoLocation, ensureError, isAbortError, patience, withPatience } from '@sdk';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { ToastService } from '@library/kit/toast/toast.service';
import type { FieldNode } from '../field-node/field-node';
import { findShownError } from '../scope/validation-passes';
import { joinPlace, splitPlace } from './place-answers';
import { shownParts } from './place-parts';

type Place = GeoLocation | Address;

/** Fills a place in from the device: for the user who asks for it, and by itself where the form says so. */
export class DevicePlace {
  private readonly injector = inject(Injector);
  private readonly toasts = inject(ToastService);
  private latest?: Promise<void>;
  /** How often the field had been hidden by then. Where it comes back, its user may stand somewhere else. */
  private askedAt?: number;
  readonly isLocating = signal(false);

  /** Needs an injection context. */
  constructor(
    private readonly node: FieldNode,
    private readonly write: (place: Place | null) => void,
  ) {
    // A row of a table was filled in elsewhere, and an action settles in a copy of the form: what the device could not
    // tell there, nobody waits for once more.
    if (!node.hasInput && node.answer.origin) this.askedAt = node.timesHidden;
  }

  /** Asks once more where the user was told that it is missing. */
  recordMissing(): void {
    const { control } = this.node;
    if (control && findShownError(control)) this.record(true);
  }

  /** As an automatic value: never in the place of an answer. What nobody sees fails without a word, unless it is missed. */
  record(isMissed = false): void {
    const { answer, isOpen, original: field, timesHidden } = this.node;
    const isHidden = !shownParts(field).length;
    const isDue = isOpen && (isMissed || this.askedAt !== timesHidden);
    if (isOpen) this.askedAt = timesHidden;
    if (!(field.autoDetect || isHidden) || !isDue || this.isLocating() || this.isTaken) return;
    const take = (found: Place) => {
      if (this.node.isOpen && !this.isTaken) this.write(joinPlace(field, splitPlace(field, found)) ?? null);
    };
    answer.known.origin ??= { giver: 'rule' };
    void this.follow(answer.arrival(this.locate(), take), isHidden && !isMissed);
  }

  /** For the user. */
  find(take: (found: Place) => void): Promise<void> {
    return this.follow(this.node.answer.later(this.locate(), take));
  }

  private async follow(search: Promise<void>, isQuiet = false): Promise<void> {
    this.latest = search;
    this.isLocating.set(true);
    try {
      await search;
    } catch (error) {
      if (isAbortError(error)) return;
      if (isQuiet) console.error(`DevicePlace: '${this.node.original.identifier}' is not recorded`, error);
      else this.toasts.error(ensureError(error).message);
    } finally {
      if (search === this.latest) this.isLocating.set(false);
    }
  }

  /** Whether there is an answer, or the user is about to give one: a latitude alone is none yet. */
  private get isTaken(): boolean {
    const { answer, control } = this.node;
    return answer.isEmptied || ![answer.content, control?.value].every(ValidatorFunctions.isEmpty);
  }

  private async locate(): Promise<Place> {
    const provider = this.injector.get(LocationProvider);
    const position = await provider.locate();
    if (this.node.original.type !== FieldType.Address) return position;
    // A position without its address is better than none.
    const find = async () => provider.findAddress?.(position);
    const address = await withPatience(find, { patience: patience.dispensable }).catch(() => undefined);
    return { ...position, ...address };
  }
}
