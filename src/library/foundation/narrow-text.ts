/** Input methods for Japanese or Chinese write digits and signs as wide as the letters there. */
export const narrowText = (text: string): string =>
  text.replace(/[！-～]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0));
