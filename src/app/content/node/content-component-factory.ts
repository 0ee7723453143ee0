import { Injector, Service, inject, runInInjectionContext } from '@angular/core';
import { ErrorService } from '@app/core/errors/error-service';
import { LostScripts } from '@app/core/errors/lost-scripts';
import { isScriptFailure } from '@app/core/errors/script-failure';
import { ErrorType, KnRequestError, isAbortError } from '@sdk';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ContentKinds } from './content-kinds';
import { ContentOptions, ContentScreen, ContentTypeName } from './content-screen';

/** Finds the screen for a kind of content and loads its data. What it fails with is shown in place of the screen. */
@Service()
export class ContentComponentFactory {
  private readonly kinds = inject(ContentKinds);
  private readonly errors = inject(ErrorService);
  private readonly lostScripts = inject(LostScripts);
  private readonly navigation = inject(ShellNavigationService);
  private readonly injector = inject(Injector);

  knows(type: ContentTypeName | undefined): boolean {
    return !!type && type in this.kinds;
  }

  /** The injector is that of the place where the screen will stand. */
  async create(
    type: ContentTypeName | undefined,
    options: ContentOptions,
    injector = this.injector,
  ): Promise<ContentScreen> {
    const load = type && this.kinds[type];
    if (!load) throw new KnRequestError('', ErrorType.NotFound);
    try {
      const open = await load();
      return await runInInjectionContext(injector, () => open(options));
    } catch (error) {
      if (isAbortError(error)) throw error;
      if (isScriptFailure(error)) {
        await this.lostScripts.count();
        throw new KnRequestError('', ErrorType.Connection);
      }
      const { identifier, bucket, id } = options;
      const name = this.findLabel(identifier) ?? identifier ?? bucket ?? id ?? type;
      throw this.errors.createLoadError(String(name), error);
    }
  }

  /** As the user knows the content from the menu. */
  private findLabel(identifier?: string): string | undefined {
    if (!identifier) return undefined;
    const node = this.navigation.findNode(({ definitionIdentifier }) => definitionIdentifier === identifier);
    return node?.definitionLabel ?? node?.name;
  }
}
