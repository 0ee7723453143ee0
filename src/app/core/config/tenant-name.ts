/**
 * A tenant stands at the start of the platform's host name, so that text from a link could lead to another
 * host: whatever holds other characters than a name does is no tenant.
 */
export function toTenantName(text: string | null | undefined): string | null {
  return text && /^[a-z\d.-]+$/i.test(text) ? text.toLowerCase() : null;
}
