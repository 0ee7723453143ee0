/*
 * Opens the risk matrix for a node, with settings read from its tags; without tags the defaults
 * apply.
 */
import type { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { readSettings } from './matrix-settings';
import { RiskMatrix } from './risk-matrix';

export const openRiskMatrix = ({ tags = [] }: ContentOptions): Promise<ContentScreen> => {
  const inputs = { title: 'Risk Matrix', settings: readSettings(tags) };
  return Promise.resolve({ component: RiskMatrix, inputs });
};
