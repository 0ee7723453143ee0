interface FieldNode<F> {
  fields?: F[] | null;
}

export interface FieldIteratorOptions<F> {
  /** Anything but "postOrder" gives a field before its children. */
  order?: 'postOrder' | 'preOrder';
  /** Whether to visit the children of a field. */
  canDive?: (field: F, parent?: F) => boolean;
  /** Whether to give the field itself. */
  canIterate?: (field: F, parent?: F) => boolean;
}

/** Every field of a definition, or of a list of fields, with the field that holds it. */
export function* fieldIterator<F extends FieldNode<F>>(
  fields: F[] | FieldNode<F> | null | undefined,
  parent?: F,
  options: FieldIteratorOptions<F> = { order: 'postOrder' },
): Generator<{ field: F; parent?: F }> {
  const { order, canDive, canIterate } = options;
  const level = Array.isArray(fields) ? fields : (fields?.fields ?? []);
  for (const field of level) {
    const gives = !canIterate || canIterate(field, parent);
    if (gives && order !== 'postOrder') yield { field, parent };
    if (field.fields && (!canDive || canDive(field, parent))) {
      yield* fieldIterator(field.fields, field, options);
    }
    if (gives && order === 'postOrder') yield { field, parent };
  }
}
