import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { ErrorService } from '@app/core/errors/error-service';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { PageLife } from '@library/foundation/device/page-life';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { Client, ErrorType, KnRequestError } from '@sdk';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ContentScreen } from '../node/content-screen';
import { EmbeddedPage } from './embedded-page';
import { getFrameAddress } from './frame-address';

/** The node that leads there knows the address. */
export async function openEmbeddedPage(): Promise<ContentScreen<{ address: string; name?: string }>> {
  const [errors, parser, context] = [inject(ErrorService), inject(ExpressionParser), inject(ContextProvider)];
  const node = inject(ShellNavigationService).getNodeFromSnapshot(inject(Router).routerState.snapshot);
  const client = inject(Client);
  const accessToken = await client.getAccessToken();
  const address = node && getFrameAddress(node, parser, { ...context.get(), accessToken });
  if (!address) throw errors.createNotFoundError('URL');
  // The browser would show an error of its own in the frame, which nobody can tell from the page, for good. A page that
  // answers only to frames is there when the platform is.
  const hosts = [new URL(address).origin, client.buildUrl()];
  if (!(await PageLife.canReach(hosts))) throw new KnRequestError('', ErrorType.Connection);
  return { component: EmbeddedPage, inputs: { address, name: node.name } };
}
