/*
 * Rates risks by likelihood times consequence on a five-by-five grid, and filters, counts and
 * lists the documents that carry them. A document holds two such pairs, told apart by the ending
 * of their member names. The coloured grid, the range filters and the entries share one rating
 * function, so they agree on the numbers.
 */
import type { Document } from '../documents.ts';

const size = 5;
/**
 * The lowest yellow and the lowest orange rating: 4 is green, 5 and 10 are yellow, 12 is orange,
 * and red starts at 20.
 */
const [low, high] = [5, 12];

const ratingOf = (likelihood: number, consequence: number) => likelihood * consequence;
const colourOf = (rating: number) =>
  rating < low ? 'green' : rating < high ? 'yellow' : rating < 20 ? 'orange' : 'red';
/**
 * The callback gets numbers from 1 to 5 while the arrays count from 0, so likelihood 2 with
 * consequence 3 stands at [1][2].
 */
const grid = <T>(cell: (row: number, column: number) => T) =>
  Array.from({ length: size }, (_, row) =>
    Array.from({ length: size }, (_, column) => cell(row + 1, column + 1)),
  );

export const riskConfig = grid((row, column) => {
  const risk = ratingOf(row, column);
  return { colour: colourOf(risk), risk };
});

type Kind = 'Mitigated' | 'Unmitigated';
/**
 * A missing member becomes NaN, which equals no row or column and fails any bound that is set.
 */
const read = (document: Document, kind: Kind) => ({
  likelihood: Number(document[`likelihood${kind}`]),
  consequence: Number(document[`consequence${kind}`]),
});

const choices = {
  riskEnterprise: 'riskEnterprise',
  riskCategories: 'riskCategory',
  riskTypes: 'riskType',
  riskSources: 'riskSource',
};

/** Those that pass the filters, whose ranges come as two parameters. */
export function selectRisks(documents: Document[], params: URLSearchParams): Document[] {
  const isIn = (name: string, value: unknown) => {
    const wanted = params.get(name)?.split(',').filter(Boolean) ?? [];
    return !wanted.length || wanted.includes(String(value));
  };
  // Ratings are compared as numbers, since as text "9" would come after "10"; dates written year
  // first compare rightly as text. Both bounds are inclusive.
  const isWithin = (name: string, value: string | number) => {
    const [start, end] = [params.get(`${name}Start`), params.get(`${name}End`)];
    const toValue = (bound: string) => (typeof value === 'number' ? Number(bound) : bound);
    return (!start || value >= toValue(start)) && (!end || value <= toValue(end));
  };
  return documents.filter((document) => {
    const [before, after] = [read(document, 'Unmitigated'), read(document, 'Mitigated')];
    return (
      Object.entries(choices).every(([name, field]) => isIn(name, document[field])) &&
      (!params.get('formNumber') || document['_seqId'] === params.get('formNumber')) &&
      isWithin('dateIdentified', String(document['_createdAt']).slice(0, 10)) &&
      isWithin('unmitigatedRiskRating', ratingOf(before.likelihood, before.consequence)) &&
      isWithin('mitigatedRiskRating', ratingOf(after.likelihood, after.consequence))
    );
  });
}

/**
 * A pair outside 1 to 5 is counted in no cell.
 */
export const countRisks = (documents: Document[], kind: Kind) =>
  grid((row, column) => {
    const isThere = (document: Document) => {
      const { likelihood, consequence } = read(document, kind);
      return likelihood === row && consequence === column;
    };
    return documents.filter(isThere).length;
  });

export const toEntry = (document: Document) => {
  const [before, after] = [read(document, 'Unmitigated'), read(document, 'Mitigated')];
  return {
    id: document.id,
    formNumber: document['_seqId'],
    riskTitle: document['riskTitle'],
    location: 'Harbour',
    hierarchy: 'Harbour',
    riskSource: document['riskSource'],
    riskOwner: document['_createdBy'],
    unmitigatedRiskRating: ratingOf(before.likelihood, before.consequence),
    mitigatedRiskRating: ratingOf(after.likelihood, after.consequence),
    formState: document['_state'],
  };
};
