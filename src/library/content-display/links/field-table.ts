/*
 * Prepares typed cells for a table whose look is steered by modifiers. Rows go through
 * `drawBitByBit` first, so a long table isn't drawn in one go. For the content of a cell there are
 * two ways: its images as a list, or a text that depends on the type of the field and on the shape
 * of the value.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { DataType, FieldType, fieldTypeToDataType, isDictionary, isObject } from '@sdk';
import { listOf } from '@library/foundation/records/list-of';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { RuntimeField } from '@library/data/runtime-definition';
import { drawBitByBit } from '@library/kit/draw-bit-by-bit';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';
import { WideContent } from '@library/kit/wide-content/wide-content';
import { chosenText } from '../fields/chosen-text';
import { EmailDisplay, PhoneDisplay, WebsiteDisplay } from '../fields/contact-display';
import { FileListDisplay } from '../fields/file-list-display';
import { Picture, PublishedImage } from '../picture/picture';
import { getLinkName } from './link-name';
import { TableCell, TableRow } from './link-table';

/**
 * A type listed here is formatted even when its value is a plain string, while the others need an
 * object for that.
 */
const formats: Partial<Record<FieldType, DataDisplayInfo>> = {
  [FieldType.Date]: { type: DataType.Date, format: 'd/M/y' },
  [FieldType.Time]: { type: DataType.Time, format: 'h:mm a' },
  [FieldType.DateTime]: { type: DataType.DateTime, format: 'd/M/y, h:mm a' },
};

const linkTypes: readonly FieldType[] = [FieldType.Link, FieldType.DefinitionLink];

/**
 * Values of fields in rows. Modifiers share out the width ("50-50", "33-33-33", "30-70", "70-30"), shade every second
 * row ("alternating") or the one under the pointer ("emphasis"), make headings of the first column ("column-heading"),
 * or hide the headings of the columns ("headless").
 */
@Component({
  selector: 'kn-field-table',
  imports: [
    EmailDisplay,
    FileListDisplay,
    MarkdownRenderer,
    NgTemplateOutlet,
    PhoneDisplay,
    Picture,
    WebsiteDisplay,
    WideContent,
  ],
  templateUrl: './field-table.html',
  styleUrl: './field-table.css',
})
export class FieldTable {
  readonly heading = input<string | null>();
  readonly columns = input<RuntimeField[] | null>();
  readonly rows = input<TableRow[] | null>();
  readonly cssModifiers = input<string[] | null>();

  protected readonly types = FieldType;
  /**
   * Rows that are null or not yet set count as an empty table.
   */
  protected readonly drawn = drawBitByBit(() => this.rows() ?? []);
  /**
   * The modifier "alternating" becomes `kn-table__container--alternating`, so each name has to
   * match a class of the stylesheet.
   */
  protected readonly classes = computed(() =>
    (this.cssModifiers() ?? []).map((modifier) => `kn-table__container--${modifier}`),
  );
  protected readonly hasRowHeadings = computed(() => this.cssModifiers()?.includes('column-heading'));

  private readonly display = inject(DataDisplayService);

  /**
   * The cast checks nothing: call this only for cells whose type holds images.
   */
  protected imagesOf({ value }: TableCell) {
    return listOf(value as PublishedImage[]);
  }

  protected textOf({ type, value }: TableCell): unknown {
    // Links are settled first, because they are called by their own rules. One that is no record
    // is returned as it stands.
    if (linkTypes.includes(type)) return isDictionary(value) ? getLinkName(value) : value;
    const format = formats[type];
    const text = chosenText(value);
    // Other records have no text of their own.
    const isShownByType = text && (format || isObject(text));
    // The date 2024-03-01 has a format and becomes 1/3/2024. An address has none, but is an
    // object, so its field type decides. The number 0 fails the test for a text and is returned as
    // 0, which the table still shows.
    return isShownByType
      ? this.display.displayAsString(text, format ?? { type: fieldTypeToDataType(type) })
      : text;
  }
}
