import { onTestFinished } from 'vitest';
import { patience } from '../transport/patience';

/** Has requests given up soon; until the test ends, or the answer is called. */
export function losePatience(milliseconds: number, kind: keyof typeof patience = 'usual'): () => void {
  const { [kind]: former } = patience;
  const regain = () => void (patience[kind] = former);
  patience[kind] = milliseconds;
  onTestFinished(regain);
  return regain;
}
