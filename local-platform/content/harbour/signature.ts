/** What somebody has drawn with a finger. */
export const signature =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAKAAAAAwAQMAAACsZ+MtAAAABlBMVEX///8UHkYFEwOoAAAAAXRSTlMAQObYZg' +
  'AAAQFJREFUeNrdkb1twzAQhR/Bgo2ja1MY5houDHstFYalzktkGA6QEVIIyAIsGUDQ+e7kyLKlBRIWBPXpcHg/wB8/mzW4XYOHNVhjt4QZsX1lrk' +
  'NMrzAkxA5o+jmkFpThmefjsjBkUEdlBk+ALyqgkf2/OwZ7iwNKON2hE4gz3mW+83w34j/lOipEjrmMrsOHKVC4Z59HSPpJSZ+xiGaDlcK3bDCR7Z' +
  'c0FW76Su6LCgsm1+BRZrwJG40p3NJVfH0heh4wQf+dQAdE5nZqY+9+OuxqOJ5VVOMiUedHINUYfrFUpzwt/NDb3yn5VsN3T8HDJyvu/FxcwbCsuO' +
  'GyhJET/vm5ASDnTRh9mXZOAAAAAElFTkSuQmCC';
