export const DATA_SEED_ID = '_id';
export const DATA_SEED_DISPLAY = '_display';

/** Label of the mapping that fills a data seed's display text. */
export const DATA_SEED_DISPLAY_LABEL = 'Display';
