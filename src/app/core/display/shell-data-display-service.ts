/*
 * Decides how a value is shown, and adds routes inside the application to what the base class
 * produces. Links to forms, pages and attachments for the viewer are answered here directly; any
 * other value goes to the base class first. If that yields a data seed, its record number is then
 * replaced by a link, provided the seed comes from a bucket and a project is open. Project and
 * permissions are read at each call, so a result reflects the moment it was made.
 */
import { Service, inject } from '@angular/core';
import { StoredContext } from '@app/core/context/stored-context';
import { Permissions } from '@app/core/permissions/permissions';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { DataDisplayDataSeedValue, DataDisplayValue } from '@library/data/display/data-display-value';
import { getContentLinkDisplay } from '@library/display/content-link-text';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { isDataDisplayDataSeedValue } from '@library/display/values/value-guards';
import { DATA_SEED_DISPLAY } from '@library/foundation/records/data-seed-keys';
import { DataSourceType, DataType, LinkContentType, isContentLinkFormData, isStringNotEmpty } from '@sdk';
import { toBucketDocumentLink } from './to-bucket-document-link';

/** Lets what records name lead to it inside the application. */
@Service()
export class ShellDataDisplayService extends KnDataDisplayService {
  private readonly permissions = inject(Permissions);
  private readonly context = inject(StoredContext);

  override displayAsDataDisplayValue(
    value: unknown,
    info: DataDisplayInfo = {},
  ): DataDisplayValue | undefined {
    if (info.type === DataType.Link && isContentLinkFormData(value)) {
      const { type, id, useViewer } = value;
      // The returns below bypass the base class, so the label has to be worked out here.
      const label = getContentLinkDisplay(value, this.text, info.hideType);
      if (type === LinkContentType.Form || type === LinkContentType.Page) {
        return { label, routerLink: ['/', id] };
      }
      // An attachment without `useViewer` and a link of another type leave this block and get the
      // base class's display.
      if (type === LinkContentType.Attachment && useViewer) return { label, pdfAttachmentId: id };
    }
    const display = super.displayAsDataDisplayValue(value, info);
    return isDataDisplayDataSeedValue(display) ? this.withRecordLink(display) : display;
  }

  /** A seed that was taken from a record may show the record's number. */
  private withRecordLink(display: DataDisplayDataSeedValue): DataDisplayDataSeedValue {
    const { dataSeed, sourceConfig, visibleItems } = display;
    const projectId = this.context.project?.id;
    const id = dataSeed?._id;
    // Permissions are asked for a path of project, bucket and record; if one part is missing, or
    // the source is no bucket, the very same object goes back.
    if (!projectId || !isStringNotEmpty(id) || sourceConfig.type !== DataSourceType.Bucket) return display;
    // Takes the first match only: a second column that shows the number stays plain. A number
    // mapped to the seed's own display key is passed over. The check for a filled string is what
    // the `!` below relies on.
    const number = visibleItems.find(
      ({ mapping, item }) =>
        mapping.from === '_seqId' && mapping.to !== DATA_SEED_DISPLAY && isStringNotEmpty(item.data),
    );
    if (!number) return display;
    // May be `undefined` when the user may not read the record; the entry then stays in the list
    // without data.
    const data = toBucketDocumentLink(number.item.data!, this.permissions, projectId, sourceConfig.id, id);
    // Copies instead of writing into `number`, which belongs to the display that the base class
    // returned. Comparing by identity swaps exactly this entry and keeps the order.
    const linked = { ...number, item: { ...number.item, data } };
    return { ...display, visibleItems: visibleItems.map((one) => (one === number ? linked : one)) };
  }
}
