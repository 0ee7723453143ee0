/*
 * Collects whom to contact at a tenant and which identity providers to offer, for display in a
 * modal. The constructor turns the tenant settings handed in as modal data into display items, and
 * toItem decides for each whether it becomes a link. Contacts and providers are both worked out
 * once, when the modal is created.
 */
import { Component, inject } from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { SsoService } from '@app/core/session/sso-service';
import { DataDisplayListItem } from '@library/data/display/data-display-value';
import { DataDisplayComponentRegistry } from '@library/display/components/data-display-component-registry';
import { KnDataDisplayComponentRegistry } from '@library/display/components/kn-data-display-component-registry';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { TenantSettings } from '@sdk';
import { ProviderButtons } from '../provider-buttons/provider-buttons';

export interface ContactInfoModalData {
  tenantSettings?: TenantSettings | null;
}

/** Whom to ask when the sign-in fails, and the way in for support staff. */
@Component({
  selector: 'kv-contact-info-modal',
  imports: [CloseButton, DataDisplayList, ProviderButtons, TranslatePipe],
  templateUrl: './contact-info-modal.html',
  styleUrl: './contact-info-modal.css',
  // That of the signed-in screens has not loaded yet.
  providers: [{ provide: DataDisplayComponentRegistry, useExisting: KnDataDisplayComponentRegistry }],
  host: { class: 'kn-form-card' },
})
export class ContactInfoModal extends Modal<ContactInfoModalData> {
  protected readonly veldraTK = VeldraTK;
  protected readonly providers = inject(SsoService).buildProviderWithLabels(true);
  /**
   * Stays undefined without tenant settings, but is an empty list when there are settings without
   * any contact detail.
   */
  protected readonly contact: DataDisplayListItem[] | undefined;

  private readonly text = injectText();

  constructor() {
    super();
    const { tenantSettings } = this.data;
    if (!tenantSettings) return;
    const { contactName, contactEmail, contactPhone } = tenantSettings;
    // Items without data are dropped afterwards, so a tenant that has only a phone number gets a
    // list of one.
    this.contact = [
      this.toItem(VeldraTK.ContactInfoNameLabel, contactName),
      this.toItem(VeldraTK.ContactInfoEmailLabel, contactEmail, 'mailto:'),
      this.toItem(VeldraTK.ContactInfoPhoneLabel, contactPhone, 'tel:'),
    ].filter(({ data }) => data);
  }

  /**
   * Makes a link only when there is both a label and a scheme: '123' with 'tel:' gives the href
   * 'tel:123', while a name stays plain text. An empty label must come back as it is, because an
   * object around it would pass the filter in the constructor.
   */
  private toItem(key: string, label: string | undefined, scheme?: string): DataDisplayListItem {
    const term = this.text(key);
    return { term, data: label && scheme ? { label, href: scheme + label } : label };
  }
}
