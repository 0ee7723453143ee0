const names = ['_title', 'recordName', 'definitionLabel', 'name'];

/** What a link to published content is called. */
export function getLinkName(content: Record<string, unknown>): string {
  const named = names.find((key) => content[key] !== undefined && content[key] !== null);
  const key = named ?? Object.keys(content).find((other) => !other.startsWith('_'));
  return String((key && content[key]) ?? '');
}
