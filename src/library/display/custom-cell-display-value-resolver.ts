import { Service, Type, inject } from '@angular/core';
import { CellTemplate, CellTemplateType, isBoolean, isDictionary, isNumber, isStringNotEmpty } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataLookupService } from '@library/expressions/data-lookup-service';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { isIdentifierExpression } from '@library/foundation/expressions/expression-tests';
import { plainText } from '@library/foundation/number-text';
import { listOf } from '@library/foundation/records/list-of';
import { LIST_SEPARATOR } from '@library/foundation/separators';

/** How a table column shows its cells, other than as the plain value. */
export interface ColumnDisplayDescriptor {
  /** The column. */
  name: string;
  /** Template text. */
  defaultCellValue?: string;
  defaultTemplate?: CellTemplate;
  /** Shows the value itself, given to its input `value`. */
  component?: Type<unknown>;
  /** The first whose condition holds takes the place of the defaults. */
  variations?: { condition: string; value?: string; template?: CellTemplate }[];
}

export interface CustomCell<Row> {
  columnConfig: { value?: (item: Row, index: number) => unknown };
  columnDisplayDescriptor: ColumnDisplayDescriptor;
  item: Row;
  index: number;
}

/** Who reads the value of a cell: a picture or a symbol is found by it. */
const readers: Record<CellTemplateType, 'people' | 'program'> = {
  [CellTemplateType.Lozenge]: 'people',
  [CellTemplateType.Image]: 'program',
  [CellTemplateType.Icon]: 'program',
};

/** A type that nobody knows shows its value as a text. */
export const isReadByPeople = ({ component }: ColumnDisplayDescriptor, template?: CellTemplate): boolean =>
  !component && !(template && readers[template.type] === 'program');

const SOURCE = 'CustomCellDisplayValueResolver.getDisplayValue';

@Service()
export class CustomCellDisplayValueResolver {
  private readonly expressions = inject(ExpressionParser);
  private readonly lookup = inject(DataLookupService);
  private readonly display = inject(DataDisplayService);
  private readonly contextProvider = inject(ContextProvider);

  getDisplayValue<Row>(cell: CustomCell<Row>): { value?: string; template?: CellTemplate } {
    const { columnDisplayDescriptor: descriptor, item } = cell;
    const now = DateFunctions.getDateTimeFormattedNow();
    const context = { ...this.contextProvider.get(), now, self: {}, root: {}, item };
    const variation = descriptor.variations?.find(({ condition }) =>
      this.expressions.resolve(condition, context, item, `${SOURCE} - variation.condition`),
    );
    const { value: text, template } = variation ?? {
      value: descriptor.defaultCellValue,
      template: descriptor.defaultTemplate,
    };
    const write = isReadByPeople(descriptor, template) ? plainText : String;
    const value = text
      ? this.display.displayTemplate(text, context, item, `${SOURCE} - expression value`, write)
      : this.readValue(cell);
    // A picture is found by its address; everything else has a text that people read.
    const member = template?.type === CellTemplateType.Image ? 'href' : 'label';
    return { value: toText(value, member, write), template };
  }

  private readValue<Row>({ columnConfig, columnDisplayDescriptor: { name }, item, index }: CustomCell<Row>) {
    if (columnConfig.value) return columnConfig.value(item, index);
    if (!isIdentifierExpression(name)) return undefined;
    return this.lookup.lookupData(item, name, `${SOURCE} - lookup value by identifier '${name}'`);
  }
}

function toText(
  value: unknown,
  member: 'label' | 'href',
  write: (value: unknown) => string,
): string | undefined {
  const texts = listOf(value)
    .map((item) => (isDictionary(item) ? item[member] : item))
    .filter((text) => isStringNotEmpty(text) || isNumber(text) || isBoolean(text));
  return texts.map(write).join(LIST_SEPARATOR) || undefined;
}
