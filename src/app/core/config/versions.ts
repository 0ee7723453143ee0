/*
 * Lists the version of the application and, where the build names one, that of the product. Both
 * come from the configuration, and their labels are translated in the template.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { VeldraTK } from '../dictionaries/veldra';
import { Config } from './app-config';

/** Which version of the application runs, and of the product that it is sold as. */
@Component({
  selector: 'kv-versions',
  imports: [TranslatePipe],
  template: `
    <dl>
      <div>
        <dt>{{ veldraTK.VersionLabel | translate }}</dt>
        <dd>{{ config.version }}</dd>
      </div>
      @if (config.productVersion) {
        <div>
          <dt>{{ veldraTK.ProductVersionLabel | translate }}</dt>
          <dd>{{ config.productVersion }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    dl {
      display: flex;
      flex-wrap: wrap;
      gap: 0 1.25rem;
      margin: 0;
    }

    dl > div {
      display: flex;
      gap: 0.375rem;
    }

    dd {
      margin: 0;
    }
  `,
})
export class Versions {
  /**
   * Protected is enough for the template to read it.
   */
  protected readonly config = inject(Config);
  /**
   * A template sees only members of its class, so the imported keys need one.
   */
  protected readonly veldraTK = VeldraTK;
}
