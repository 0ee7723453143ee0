const stopWords = new Set(
  (
    'a about after all also an and any are as at be been but by can could did do does for from had has have he her ' +
    'his how i if in into is it its just me my no not of on one or our out she so some than that the their them ' +
    'then there these they this those to too up us was we were what when which who will with would you your'
  ).split(' '),
);

/** The words of an English text that tell something, each once and without its endings. */
export function toTokens(text: string | null | undefined): Set<string> {
  const words = (text ?? '').toLowerCase().split(/[\s-]+/);
  const bare = words.map((word) => word.replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, ''));
  return new Set(bare.filter((word) => word && !stopWords.has(word)).map(stem));
}

/** The same for all forms of a word; it need not be a word itself. */
function stem(word: string): string {
  return word
    .replace(/ies$/, 'y')
    .replace(/(?<=[^s])s$/, '')
    .replace(/(?<=[aeiouy].*[^e])(ed|ing)$/, '')
    .replace(/([^aeiouylsz])\1$/, '$1')
    .replace(/(?<=..)e$/, '')
    .replace(/(?<=..)y$/, 'i');
}
