import { decoded } from './decoded';

/** Of the file behind an address. */
export const fileNameIn = (url: string): string => decoded(url.split(/[?#]/)[0].split('/').at(-1) ?? '');
