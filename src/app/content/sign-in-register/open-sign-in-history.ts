/*
 * Describes the history screen: its component, a translated title, and the SignInRecords that it
 * has to bring along because that service is not provided automatically.
 */
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ContentScreen } from '../node/content-screen';
import { SignInHistory } from './sign-in-history/sign-in-history';
import { SignInRecords } from './sign-in-records';

export function openSignInHistory(): Promise<ContentScreen> {
  const title = injectText()(VeldraTK.SignInSignInButtonLabel);
  return Promise.resolve({
    component: SignInHistory,
    inputs: { title },
    providers: [SignInRecords],
  });
}
