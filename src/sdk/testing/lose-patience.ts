import { onTestFinished } from 'vitest';
import { patience } from '../transport/patience';

/** Has requests given up soon; until the test ends, or the answer is called. */
export function losePatience(milliseconds: number): () => void {
  const { usual } = patience;
  const regain = () => void (patience.usual = usual);
  patience.usual = milliseconds;
  onTestFinished(regain);
  return regain;
}
