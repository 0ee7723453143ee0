/*
 * Shows one sign-in, new or continued, and hands its course to a RecordLife that belongs to this
 * component alone. The inputs come from the loaded content and start that life once. After that
 * the component looks after the address and the way back to the list.
 */
import { Component, OnInit, computed, inject, input } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { EditedData } from '@app/core/edited-data/edited-data';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { FormData } from '@sdk';
import { RecordAddress } from '../../forms/form-screen/record-address';
import { RecordForm } from '../../forms/record-form/record-form';
import { RecordLife } from '../../forms/record-life/record-life';
import { ShellNavigationService } from '../../navigation/navigation-service';

/** Signs the user in to a site, or out again. */
@Component({
  selector: 'kv-sign-in',
  imports: [DataDisplayList, Icon, RecordForm, RouterLink, TranslatePipe],
  templateUrl: './sign-in.html',
  styleUrl: './sign-in.css',
  providers: [RecordAddress, RecordLife],
})
export class SignIn extends EditedData implements OnInit {
  readonly definition = input.required<RuntimeDefinition>();
  readonly formData = input<FormData>();
  /**
   * Set only for a sign-in that waits in the queue, as it stands there. If its last step was
   * refused, formData comes without that step while this still has it.
   */
  readonly waiting = input<FormData>();
  readonly title = input('');

  protected readonly life = inject(RecordLife);
  private readonly address = inject(RecordAddress);
  private readonly navigation = inject(ShellNavigationService);
  private readonly route = inject(ActivatedRoute);
  private readonly text = injectText();
  protected readonly keys = SharedTermsTK;

  protected readonly version = computed(() => {
    const { version } = this.definition();
    const term = this.text(CommonTK.FormMetadataFieldDefinitionVersionLabel);
    // Without a version the list is empty, so no term stands there without a value.
    return version ? [{ term, data: version }] : [];
  });

  /**
   * Inputs have no values yet in the constructor, and reading the required definition there would
   * throw.
   */
  ngOnInit(): void {
    this.life.start(this.definition(), this.formData(), this.waiting());
  }

  /** A reload finds a sign-in that has just been stored, and offers no other one. */
  protected nameAddress(): void {
    // The id takes the place of the last segment. The record must exist by now, because its
    // absence is not checked.
    this.address.replace(['..', this.life.record()!.id], this.route);
  }

  protected back(): void {
    this.navigation.backTo(['..'], this.route);
  }
}
