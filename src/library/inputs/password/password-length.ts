/** How many characters new passwords have, wherever they are set. */
export const minPasswordLength = 12;
export const maxPasswordLength = 256;
