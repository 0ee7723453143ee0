import { DestroyRef, Service, inject, signal } from '@angular/core';
import { StoredContext } from '@app/core/context/stored-context';
import { JustNow } from '@app/core/just-now';
import { Authentication } from '@app/core/session/auth-service';
import { SessionEnd } from '@app/core/session/session-end';
import { ProjectService } from '@app/core/session/project-service';
import { waitAtMost } from '@app/core/wait-at-most';
import { askAgain } from '@library/foundation/device/ask-again';
import {
  ErrorType,
  StructureNode,
  StructureNodeType,
  ensureKnRequestError,
  isAbortError,
  judgeFailure,
  patience,
} from '@sdk';
import { ContentKinds } from '../node/content-kinds';
import { withKnownContent } from './known-content';
import { ShellNavigationService } from './navigation-service';

const empty: StructureNode = { nodeId: '0', type: StructureNodeType.Empty, children: [] };

/** Not here yet, not to be had, or published, be it nothing. */
export type StructureState = 'awaited' | 'failed' | 'published';

/** Fetches the project's navigation, and keeps it for starts without a network. */
@Service()
export class ProjectStructure {
  /** Before another try while nothing is known, in milliseconds. */
  static pause = 10_000;

  private readonly auth = inject(Authentication);
  private readonly sessionEnd = inject(SessionEnd);
  private readonly kinds = inject(ContentKinds);
  private readonly context = inject(StoredContext);
  private readonly navigation = inject(ShellNavigationService);
  private readonly projects = inject(ProjectService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly tryAgain = () => {
    if (!this.destroyRef.destroyed && this.auth.isAuthenticated) void this.refresh();
  };
  private readonly answer = signal<StructureState>('awaited');
  private readonly failure = signal<unknown>(undefined);
  private readonly told = new JustNow();
  private refreshing = Promise.resolve();
  private nextTry?: ReturnType<typeof setTimeout>;

  /** What the platform has said last. What it said on an earlier visit is shown until then. */
  readonly state = this.answer.asReadonly();

  constructor() {
    askAgain(this.failure, this.tryAgain);
  }

  /** Does not wait long for a platform whose last answer is known; what comes later takes its place. */
  async load(): Promise<void> {
    const known = this.context.structure;
    this.navigation.structure = known && this.withoutUnknownContent(known);
    const published = this.refresh();
    if (!known) await waitAtMost(patience.blocking, published);
  }

  /** Waits for what is published now. */
  async settle(): Promise<StructureState> {
    const isNew = this.state() === 'published' && this.told.isTrue;
    if (this.state() !== 'awaited' && !isNew) void this.refresh();
    await waitAtMost(patience.blocking, this.refreshing);
    return this.state();
  }

  private refresh(): Promise<void> {
    clearTimeout(this.nextTry);
    this.answer.set('awaited');
    this.failure.set(undefined);
    return (this.refreshing = this.fetch());
  }

  private async fetch(): Promise<void> {
    const { isCurrent, answer } = this.projects.structure.ask();
    try {
      const structure = await answer.catch(toEmptyIfMissing);
      if (!isCurrent()) return;
      this.replace(structure);
      this.told.begin();
      this.answer.set('published');
    } catch (failure) {
      if (isCurrent()) await this.endure(failure);
    }
  }

  /** Most often nothing is new, and the menu stays as it is. */
  private replace(structure: StructureNode): void {
    if (JSON.stringify(structure) === JSON.stringify(this.context.structure)) return;
    this.navigation.structure = this.withoutUnknownContent(structure);
    this.context.structure = structure;
  }

  /** What is known serves while the platform is busy or out of reach. */
  private async endure(failure: unknown): Promise<void> {
    // The session has ended already.
    if (isAbortError(failure)) return;
    if (await this.sessionEnd.endIfProjectRefused(failure)) return;
    console.warn('ProjectStructure: the navigation may be out of date', failure);
    this.answer.set('failed');
    this.failure.set(failure);
    // Without a menu the user can go nowhere, and no event tells that a busy platform has time again.
    if (!this.context.structure) this.nextTry = setTimeout(this.tryAgain, ProjectStructure.pause);
  }

  private withoutUnknownContent(structure: StructureNode): StructureNode {
    return withKnownContent(structure, this.kinds);
  }
}

function toEmptyIfMissing(failure: unknown): StructureNode {
  const isMissing = ensureKnRequestError(failure).type === ErrorType.NotFound;
  if (isMissing && judgeFailure(failure) === 'refused') return empty;
  throw failure;
}
