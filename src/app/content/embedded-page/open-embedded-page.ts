import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { ErrorService } from '@app/core/errors/error-service';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { Client } from '@sdk';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ContentScreen } from '../node/content-screen';
import { EmbeddedPage } from './embedded-page';
import { getFrameAddress } from './frame-address';

/** The node that leads there knows the address. */
export async function openEmbeddedPage(): Promise<ContentScreen<{ address: string; name?: string }>> {
  const [errors, parser, context] = [inject(ErrorService), inject(ExpressionParser), inject(ContextProvider)];
  const node = inject(ShellNavigationService).getNodeFromSnapshot(inject(Router).routerState.snapshot);
  const accessToken = await inject(Client).getAccessToken();
  const address = node && getFrameAddress(node, parser, { ...context.get(), accessToken });
  if (!address) throw errors.createNotFoundError('URL');
  return { component: EmbeddedPage, inputs: { address, name: node.name } };
}
