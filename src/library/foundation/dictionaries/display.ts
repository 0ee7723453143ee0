/** The displays have no texts of their own yet. */
export const DisplayTK = {} as const;
