import { inject } from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { TranslateService } from '@ngx-translate/core';
import { ContentScreen } from '../node/content-screen';
import { SignInHistory } from './sign-in-history/sign-in-history';
import { SignInRecords } from './sign-in-records';

export function openSignInHistory(): Promise<ContentScreen> {
  const title = inject(TranslateService).instant(VeldraTK.SignInSignInButtonLabel) as string;
  return Promise.resolve({
    component: SignInHistory,
    inputs: { title },
    providers: [SignInRecords],
    // Its parameters are answers, and one of them may be called "id" too.
    findBelow: ({ url }) => ({ type: 'signIn', id: url[0].path }),
  });
}
