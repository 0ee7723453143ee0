/** Tests that everything on the way to a dotted path exists, or that something on it does not. */
export function nullGuardPrefix(path: string, positive = true): string {
  const parts = path.split('.');
  const [comparison, joiner] = positive ? ['!=', '&&'] : ['==', '||'];
  return parts
    .slice(0, -1)
    .map((_, index) => `${parts.slice(0, index + 1).join('.')} ${comparison} null ${joiner} `)
    .join('');
}
