/** A key table under the name by which reports call it. */
export interface Dictionary {
  identifier: string;
  /** Translation keys by member. */
  dictionary: Readonly<Record<string, string>>;
}

/** How many findings of a kind are written one by one. */
const limit = 25;

/** Tells developers where the loaded texts and the dictionaries differ. */
export function checkTranslations(
  dictionaries: readonly Dictionary[],
  translations: Readonly<Record<string, string>>,
  language: string,
): void {
  const holders = new Map<string, string[]>();
  for (const { identifier, dictionary } of dictionaries) {
    for (const key of Object.values(dictionary)) holders.set(key, [...(holders.get(key) ?? []), identifier]);
  }
  const entries = [...holders].flatMap(([key, identifiers]) =>
    identifiers.map((identifier) => ({ key, identifier })),
  );

  for (const [key, identifiers] of holders) {
    if (identifiers.length > 1)
      console.warn(`(?) ${key}: Duplicated between dictionaries [${identifiers.join(', ')}]`);
  }
  report(
    entries.filter(({ key }) => !Object.hasOwn(translations, key) || !translations[key]),
    ({ key, identifier }) => `(-) ${identifier}: Missing ${language} translation for key '${key}'`,
    (rest) => `(-) Missing an additional ${rest} keys`,
  );
  report(
    Object.keys(translations).filter((key) => !holders.has(key)),
    (key) => `(+) Deprecated ${language} translation for key '${key}'`,
    (rest) => `(+) An additional ${rest} deprecated keys have been found`,
  );
}

function report<T>(findings: T[], line: (finding: T) => string, summary: (rest: number) => string): void {
  for (const finding of findings.slice(0, limit)) console.warn(line(finding));
  if (findings.length > limit) console.error(summary(findings.length - limit));
}
