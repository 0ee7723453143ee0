const levels = ['Enterprise', 'Group', 'Functional'];

export interface MatrixSettings {
  form: string;
  bucket: string;
  isManagement: boolean;
  /** Units of the hierarchy take the place of locations. */
  hasHierarchy: boolean;
  /** The only one that the node shows. */
  level?: string;
}

/** The tags of a node say which risks it shows. */
export function readSettings(tags: readonly string[]): MatrixSettings {
  const valueOf = (name: string) => tags.find((tag) => tag.startsWith(`${name}:`))?.slice(name.length + 1);
  const isManagement = tags.includes('risk-management-matrix');
  return {
    form: valueOf('MatrixForm') || (isManagement ? 'hs-rm' : 'risk-assessment'),
    bucket: valueOf('MatrixBucket') || (isManagement ? 'risk-management' : 'risk-assessment'),
    isManagement,
    hasHierarchy: tags.includes('risk-matrix-hierarchy'),
    level: levels.find((level) => tags.includes(`RiskLevel:${level}`)),
  };
}
