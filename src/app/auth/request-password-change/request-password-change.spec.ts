/*
 * Sends the form twice with the Enter key, first without a network and then with it, and expects
 * the error and afterwards the confirmation.
 */
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { page, userEvent } from 'vitest/browser';
import { open, startSignIn } from '../testing/open-sign-in';

it('says in the language of the user that the network is missing, and can try again', async () => {
  startSignIn();
  await open('/login/request-password-change');
  // Begins only after the screen is open, so its loading is not disturbed.
  const network = watchFetch(noNetwork);
  await userEvent.fill(page.getByLabelText(CommonTK.UsernameLabel), 'inspector');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('alert')).toHaveTextContent(ShellTK.ErrorCheckConnectivity);
  network.stop();
  // Works only if the failure has released the form and kept the name.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText(VeldraTK.RequestPasswordChangeFeedbackEmailSentHeading)).toBeVisible();
});
