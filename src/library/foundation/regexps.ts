export const Regexps = Object.freeze({
  REGEXP_ALPHA_NUMERIC: /^[a-zA-Z0-9]+$/,
  REGEXP_LETTERS_ONLY: /^[a-zA-Z]+$/,
  REGEXP_NO_WHITE_SPACES: /^\S*$/,
  REGEXP_HTTP_WEBSITE: /^(https?:\/\/)[^.]+\.+.+/i,
  REGEXP_TEMPLATE_EXPRESSION: /{{.*}}*/,
  // "+-_" is a range on purpose: existing user names hold characters of it.
  REGEXP_USERNAME: /^[A-Za-z0-9@\\.+-_]+$/,
});
