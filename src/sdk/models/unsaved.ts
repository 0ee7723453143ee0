/** A record that the platform has not stored yet has no identifier. */
export type Unsaved<T extends { id: unknown }> = Omit<T, 'id'> & Partial<Pick<T, 'id'>>;
