import { ZxcvbnFactory } from '@zxcvbn-ts/core';
import * as common from '@zxcvbn-ts/language-common';
import * as english from '@zxcvbn-ts/language-en';

/** Its dictionaries weigh more than most screens: import this file only where a password is rated. */
export const strengthEstimator = new ZxcvbnFactory({
  translations: english.translations,
  dictionary: { ...common.dictionary, ...english.dictionary },
  graphs: common.adjacencyGraphs,
});
