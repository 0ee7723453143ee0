/*
 * Turns the claims of a user into plain pairs of type and text, refusing the first that is
 * malformed or does not fit its configured type. Types without a configuration accept any value.
 */
import { answerShapes, isText, recordOf } from '../answer-shapes.ts';
import type { ClaimConfig, User } from '../content/shapes.ts';
import { refuse } from '../http.ts';

type Claims = User['claims'];

const isClaim = recordOf({
  type: isText,
  value: (value) => ['string', 'number', 'boolean'].includes(typeof value),
});

/** Claims are kept as texts. Those of a configured type must be such as its input gives. */
export function readClaims(claims: Claims, configs: ClaimConfig[]): Claims {
  return claims.map((claim) => {
    if (!isClaim(claim)) refuse(400, `${JSON.stringify(claim)} is no claim`);
    const { type } = claim;
    // Numbers and booleans become text before they are tested, so 5 and "5" are kept alike.
    const value = String(claim.value);
    const config = configs.find((one) => one.type === type);
    if (config && !fits(value, config)) refuse(400, `${type} cannot be ${value}`);
    // Builds a new object, which drops any other property that was sent.
    return { type, value };
  });
}

function fits(value: string, { valueType, options = [] }: ClaimConfig): boolean {
  switch (valueType) {
    case 'Choice':
    case 'MultiChoice':
      // Each claim holds a single option, even for MultiChoice; several choices are several
      // claims. Without options no value fits.
      return options.some(({ id }) => id === value);
    case 'Bool':
      return ['true', 'false'].includes(value);
    case 'Number':
      // Number('') is 0, so blank text has to be ruled out separately. 1e3 passes, Infinity does
      // not.
      return value.trim() !== '' && Number.isFinite(Number(value));
    case 'TextArray':
      return true;
    default:
      // Other value types borrow the test for form answers; a type that has none accepts
      // everything.
      return answerShapes[valueType]?.(value) ?? true;
  }
}
