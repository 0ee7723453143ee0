/*
 * Lets the user pick one of the offered languages and hands the choice to `TranslationsService`,
 * which stores it. The pick lives in a signal that starts at the current language; confirming it
 * either restarts the application or, when the opener asked for no reload, closes with true.
 * Leaving things as they are closes without a result.
 */
import { Component, inject, signal } from '@angular/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { Modal } from '@library/kit/modal/modal';
import { Progress } from '@library/kit/progress/progress';
import { TranslatePipe } from '@ngx-translate/core';
import { ShellTK } from '../../dictionaries/shell';
import { TranslationsService } from '../translations-service';

export interface ChangeLanguageModalData {
  languages: readonly string[];
  current?: string | null;
  /** The user has to choose. */
  guard?: boolean;
  /** False leaves it to the opener to start the application in the new language. */
  reload?: boolean;
}

const languageNames: Record<string, string> = {
  en: 'English',
  it: 'Italiano',
  ru: 'Русский',
  'pt-BR': 'Português',
};

/** Lets the user choose the language; closes with true when the choice is stored and the page stays. */
@Component({
  selector: 'kv-change-language-modal',
  imports: [Icon, Progress, TranslatePipe],
  templateUrl: './change-language-modal.html',
  styleUrl: './change-language-modal.css',
  host: { class: 'kn-form-card' },
})
export class ChangeLanguageModal extends Modal<ChangeLanguageModalData, boolean> {
  protected readonly sharedTK = SharedTermsTK;
  protected readonly shellTK = ShellTK;
  protected readonly selected = signal(this.data.current);
  protected readonly isMissing = signal(false);
  protected readonly loading = signal(false);

  private readonly translations = inject(TranslationsService);

  /**
   * A code without an entry in the table is shown as it stands, so `de` reads "de".
   */
  protected languageLabel(code: string): string {
    return languageNames[code] ?? code;
  }

  protected cancel(): void {
    this.runtime.close();
  }

  protected async confirm(): Promise<void> {
    const language = this.selected();
    this.isMissing.set(!language);
    if (!language) return;
    // Picking the current language again counts as cancelling, so the opener gets no result and
    // nothing is stored.
    if (language === this.data.current) return this.cancel();
    this.loading.set(true);
    const reload = this.data.reload ?? true;
    // False means that the user kept unsaved work, so the dialog closes without a result. With a
    // reload under way neither branch runs, and `loading` stays set until the page goes.
    if (!(await this.translations.use(language, true, reload))) this.cancel();
    else if (!reload) this.runtime.close(true);
  }
}
