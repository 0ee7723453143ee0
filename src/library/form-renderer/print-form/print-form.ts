/*
 * Puts one record on paper. `open` derives a printable definition from the published one while the
 * picture addresses are fetched, hands both to the template through signals and starts a long
 * timer. `printIn` can replace that timer with a shorter one; when it runs out, `print` opens the
 * dialog and `finish` emits done. A failure in `open` shows a toast and also ends in done, so the
 * host can take the form away. The settings are provided here, so the print flag and the uploader
 * stay with this form.
 */
import { Component, DestroyRef, OnInit, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FormData, ensureError } from '@sdk';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import {
  FormComponentRegistry,
  FormDescriptionListRegistry,
  PrintFormComponentRegistry,
} from '@library/form-engine/form/form-component-registries';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { KnFormSettings } from '@library/form-engine/form/kn-form-settings';
import { FormDataLabel } from '@library/form-engine/workflow/form-data-label';
import { ImagesLoaded } from '@library/kit/images-loaded/images-loaded';
import { Spinner } from '@library/kit/spinner/spinner';
import { ToastService } from '@library/kit/toast/toast.service';
import { InputTK } from '../dictionary';
import { Form } from '../form/form';
import { findPictures } from './find-pictures';
import { toPrintDefinition } from './print-definition';
import { printPage, printPatience } from './print-page';
import {
  KnPrintFormComponentRegistry,
  KnPrintFormDescriptionListRegistry,
} from '../registries/kn-print-form-registries';

export interface PrintFormConfig {
  /**
   * What is printed is derived from its `_original`, the published definition, and not from the
   * adapted one.
   */
  definition: RuntimeDefinition;
  /** A copy: the form on paper is a form of its own. */
  data: FormData;
  disabled?: boolean;
  logoUrl?: string;
  /** Prints the form as it was published. */
  keepControls?: boolean;
  /**
   * Has no effect on the definition when `keepControls` is set, because that choice is made first.
   */
  summary?: boolean;
  uploader?: FileUploader;
}

/** In milliseconds: what is drawn last takes its place. */
const rest = 250;

/** Prints one record, and what the user sees meanwhile. What it shows is what is stored: no rule writes into it. */
@Component({
  selector: 'kn-print-form',
  imports: [Form, FormDataLabel, ImagesLoaded, Spinner, TranslatePipe],
  templateUrl: './print-form.html',
  styleUrl: './print-form.css',
  providers: [
    KnFormSettings,
    { provide: FormSettings, useExisting: KnFormSettings },
    {
      provide: FormComponentRegistry,
      // An application can bind its own registry for paper; without one the built-in registry is
      // used.
      useFactory: () =>
        inject(PrintFormComponentRegistry, { optional: true }) ?? inject(KnPrintFormComponentRegistry),
    },
    { provide: FormDescriptionListRegistry, useExisting: KnPrintFormDescriptionListRegistry },
  ],
})
export class PrintForm implements OnInit {
  readonly config = input.required<PrintFormConfig>();
  readonly done = output<void>();

  private readonly settings = inject(KnFormSettings);
  private readonly adapter = inject(RuntimeDefinitionAdapter);
  private readonly window = inject(WindowWrapper);
  private readonly toasts = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);
  private timer?: ReturnType<typeof setTimeout>;

  protected readonly keys = InputTK;
  protected readonly rest = rest;
  protected readonly formConfig = { hideLabel: true };
  protected readonly definition = signal<RuntimeDefinition | undefined>(undefined);
  protected readonly pictures = signal<string[]>([]);

  constructor() {
    // Set in the constructor, before the template creates the form that reads these settings.
    this.settings.print = true;
    this.destroyRef.onDestroy(() => clearTimeout(this.timer));
  }

  ngOnInit(): void {
    // The required input can't be read in the constructor, so the work starts here. `open` catches
    // its own errors, which is why its promise can be dropped.
    void this.open();
  }

  /** The last call counts: the pictures may all be there before the patience is at its end. */
  protected printIn(delay: number): void {
    // At most one print is pending. If `open` has started the 60,000 ms wait and a call with 250
    // follows, the print comes 250 ms after that later call.
    clearTimeout(this.timer);
    this.timer = setTimeout(() => void this.print(), delay);
  }

  private async open(): Promise<void> {
    const { data, definition, keepControls, summary, uploader } = this.config();
    const published = definition._original;
    // FormBindings takes the uploader from the settings when a form is created, so it has to be
    // there before the definition is set.
    this.settings.uploader = uploader;
    try {
      // The adapter gets a clone, so whatever it does to its input leaves the published definition
      // as it was.
      const printed = keepControls ? structuredClone(published) : toPrintDefinition(published, !!summary);
      // `findUrl` turns a rejected request into undefined, so one lost picture doesn't fail the
      // whole; an error of the adapter does, and leads to the catch.
      const [adapted, urls] = await Promise.all([
        this.adapter.transform(printed),
        Promise.all(findPictures(published, data).map((id) => findUrl(id, uploader))),
      ]);
      this.pictures.set(urls.filter((url) => !!url) as string[]);
      this.definition.set(adapted);
      // If the component was destroyed during the wait, its cleanup has already run and nothing
      // would clear a timer started now.
      if (!this.destroyRef.destroyed) this.printIn(printPatience);
    } catch (error) {
      this.toasts.error(ensureError(error).message);
      this.finish();
    }
  }

  private async print(): Promise<void> {
    const { data, definition } = this.config();
    await printPage(this.window, data._seqId || definition.label || '');
    this.finish();
  }

  private finish(): void {
    // Angular throws when an output emits after its component was destroyed, which can happen
    // while the dialog or a request is awaited.
    if (!this.destroyRef.destroyed) this.done.emit();
  }
}

/** The rest is printed without a picture that can't be had. */
async function findUrl(id: string, uploader?: FileUploader): Promise<string | null | undefined> {
  // The await has to stay inside the try: a promise returned as it is would reject past the catch.
  try {
    return await uploader?.getUrl?.(id);
  } catch (error) {
    console.warn(`PrintForm: no picture for '${id}'`, error);
    return undefined;
  }
}
