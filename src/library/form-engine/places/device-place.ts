import { Injector, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Address, FieldType, GeoLocation, ensureError, isAbortError, withPatience } from '@sdk';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { ToastService } from '@library/kit/toast/toast.service';
import type { FieldNode } from '../field-node/field-node';
import { findShownError } from '../scope/validation-passes';
import { WorkflowService } from '../workflow/workflow-service';
import { joinPlace, splitPlace } from './place-answers';
import { shownParts } from './place-parts';

type Place = GeoLocation | Address;

/** In milliseconds: a position without its address is better than none. */
const addressPatience = 4000;

/** Fills a place in from the device: for the user who asks for it, and by itself where the form says so. */
export class DevicePlace {
  private readonly injector = inject(Injector);
  private readonly toasts = inject(ToastService);
  private latest?: symbol;
  /** Whether it has asked since the form asks for the field. */
  private hasAsked = false;
  readonly isLocating = signal(false);

  /** Needs an injection context. */
  constructor(
    private readonly node: FieldNode,
    private readonly write: (place: Place | null) => void,
  ) {
    const checks = inject(WorkflowService).transitionRequested.pipe(takeUntilDestroyed());
    checks.subscribe(() => {
      if (node.control && findShownError(node.control)) this.record(true);
    });
  }

  /** As an automatic value: never in the place of an answer. What nobody sees fails without a word, unless it is missed. */
  record(isMissed = false): void {
    const { answer, isOpen, original: field } = this.node;
    const isHidden = !shownParts(field).length;
    const isDue = isOpen && (isMissed || !this.hasAsked);
    this.hasAsked = isOpen;
    if (!(field.autoDetect || isHidden) || !isDue || this.isLocating()) return;
    if (answer.isEmptied || !ValidatorFunctions.isEmpty(answer.content)) return;
    const take = (found: Place) => this.write(joinPlace(field, splitPlace(field, found)) ?? null);
    void this.find(take, isHidden && !isMissed);
  }

  async find(take: (found: Place) => void, isQuiet = false): Promise<void> {
    const search = (this.latest = Symbol());
    this.isLocating.set(true);
    try {
      await this.node.answer.later(this.locate(), take);
    } catch (error) {
      if (isAbortError(error)) return;
      if (isQuiet) console.error(`DevicePlace: '${this.node.original.identifier}' is not recorded`, error);
      else this.toasts.error(ensureError(error).message);
    } finally {
      if (search === this.latest) this.isLocating.set(false);
    }
  }

  private async locate(): Promise<Place> {
    const provider = this.injector.get(LocationProvider);
    const position = await provider.locate();
    if (this.node.original.type !== FieldType.Address) return position;
    const find = async () => provider.findAddress?.(position);
    const address = await withPatience(find, { patience: addressPatience }).catch(() => undefined);
    return { ...position, ...address };
  }
}
