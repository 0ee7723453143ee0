/** So long actions wait for what a rule looks up, in milliseconds: some networks swallow everything. */
export const actionPatience = 10_000;
