/** One cell of the matrix, as the tenant rates it. */
export interface RiskCell {
  /** A name of ours, or any colour. */
  colour: string;
  risk?: string | number | null;
}

export interface RiskEntry {
  id: string;
  [column: string]: unknown;
}

export interface RiskMap {
  title: string;
  consequence: string;
  likelihood: string;
  columns: string[];
  /** The likeliest first. */
  rows: { name: string; cells: { colour: string; risk: string; count: number }[] }[];
}
