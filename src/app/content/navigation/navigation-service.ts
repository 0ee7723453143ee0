import { Service, computed, inject, signal } from '@angular/core';
import {
  ActivatedRoute,
  ActivatedRouteSnapshot,
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  Router,
  RouterStateSnapshot,
} from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { PageHistory } from '@app/core/page-history';
import { Permissions } from '@app/core/permissions/permissions';
import { Authentication } from '@app/core/session/auth-service';
import { ModalService } from '@library/kit/modal/modal.service';
import { ErrorType, KnError, StructureNode, StructureNodeType } from '@sdk';
import { Subject, Subscription, filter } from 'rxjs';
import { leadsOn } from '../node/node-target';
import { applyVariation, findVariation } from './home-variation';
import { NodeAccessInfo, checkAccess } from './node-access';
import { linkify, nodeToCommands, routeInfoToCommands } from './node-commands';
import { NodeOutlet } from './node-outlet';

type Absent = null | undefined;
type NavigationOver = NavigationEnd | NavigationCancel | NavigationError;

/** The navigation that the project publishes: what of it the user may open, where it leads, and what is shown. */
@Service()
export class ShellNavigationService {
  /** Another node has become the current one. */
  readonly changes = new Subject<StructureNode | null>();
  /** A navigation is over; tells the node on which the user stands now. */
  readonly navigationEnd = new Subject<StructureNode | null>();

  readonly nodeToCommands = nodeToCommands;
  readonly routeInfoToCommands = routeInfoToCommands;
  readonly linkify = linkify;

  private readonly router = inject(Router);
  private readonly history = inject(PageHistory);
  private readonly modals = inject(ModalService);
  private readonly auth = inject(Authentication);
  private readonly permissions = inject(Permissions);
  private readonly errors = inject(ErrorService);
  private readonly platform = inject(Config).korvane;

  private readonly published = signal<StructureNode | null>(null);
  private readonly currentNode = signal<StructureNode | null>(null);
  /** Apart from the root, which stays the same record for as long as the same variation serves. */
  private readonly variation = computed(() => {
    const [root, user] = [this.published(), this.auth.userInfo];
    return root && user && findVariation(root, user.roles);
  });
  private readonly root = computed(() => {
    const [root, variation] = [this.published(), this.variation()];
    return root && variation ? applyVariation(root, variation) : root;
  });
  private readonly parents = computed(() => {
    const nodes = [...this.getDescendants(this.root())];
    return new Map(
      nodes.flatMap((parent) => (parent.children ?? []).map((child) => [child, parent] as const)),
    );
  });
  /** Follows the user's permissions, which may arrive after the structure. */
  private readonly access = computed(() => {
    const [root, user] = [this.root(), this.auth.userInfo];
    if (!root || !user) return new Map<StructureNode, NodeAccessInfo>();
    return checkAccess(root, this.platform.projectId, user.roles, this.permissions);
  });

  private following?: Subscription;
  private previous?: { event: NavigationOver; path: string };

  get structure(): StructureNode | null {
    return this.root();
  }
  set structure(root: StructureNode | null) {
    this.published.set(root);
    if (!this.auth.userInfo) throw new KnError('User not logged in', ErrorType.Unauthorized);
    // The page that is shown keeps its node, in the record that counts now.
    if (this.current) this.current = this.getNode(this.current.nodeId);
  }

  get current(): StructureNode | null {
    return this.currentNode();
  }
  set current(node: StructureNode | null) {
    if (node === this.current) return;
    this.currentNode.set(node);
    this.changes.next(node);
  }

  /** Follows the router from now on. */
  init(): void {
    this.following ??= this.router.events.pipe(filter(isOver)).subscribe((event) => this.follow(event));
  }

  /** Home from a page that a link from elsewhere has opened: a step back would leave the application. */
  back(force = false): void {
    // A sign-out is leading away already.
    if (!this.auth.userInfo) return;
    if (!this.previous || this.history.isFirst || (force && this.current)) void this.router.navigate(['/']);
    else this.history.back();
  }

  /** Up to the list, say, from which a record was opened: where that is the page before, the history gets no longer. */
  backTo(commands: unknown[], relativeTo: ActivatedRoute): void {
    const target = this.router.createUrlTree(commands, { relativeTo }).toString();
    if (this.history.former === target) this.history.back();
    else void this.router.navigate(commands, { relativeTo });
  }

  /** Whether the user stands there. */
  get isHome(): boolean {
    return !!this.current && this.current === this.structure;
  }

  /** Where the home page opens. Everybody may come in at "/", but nothing else opens below that. */
  get home(): string[] {
    const { structure } = this;
    const commands =
      structure && leadsOn(structure) && this.canAccessNode(structure) && nodeToCommands(structure);
    return commands && commands.every(Boolean) ? commands : ['/'];
  }

  getNodeAccessInfo(node: StructureNode): NodeAccessInfo | undefined {
    return this.access().get(node);
  }

  canAccessNode(node: StructureNode | Absent): boolean {
    const access = this.getNodeAccessInfo(this.demand(node, 'node'));
    return !!access && access.matchACLs && access.matchNodeRules;
  }

  getNode(nodeId: string): StructureNode | null {
    return this.findNode((node) => node.nodeId === nodeId);
  }

  findNode(predicate: (node: StructureNode) => boolean): StructureNode | null {
    this.demand(predicate, 'predicate');
    for (const node of this.getDescendants(this.structure)) if (predicate(node)) return node;
    return null;
  }

  /** With which some node leads to this content. */
  findTags(identifier: string): string[] | undefined {
    return this.findNode((node) => node.definitionIdentifier === identifier && !!node.tags?.length)?.tags;
  }

  findCustomNode(identifier: string): StructureNode | null {
    return this.findNode(
      ({ type, definitionIdentifier }) =>
        type === StructureNodeType.Custom && definitionIdentifier === identifier,
    );
  }

  getParent(node: StructureNode): StructureNode | null {
    return this.parents().get(node) ?? null;
  }

  /** From the parent up to the root. */
  *getAncestors(node: StructureNode | Absent): Generator<StructureNode> {
    for (let parent = node && this.getParent(node); parent; parent = this.getParent(parent)) yield parent;
  }

  /** The node itself first, then each child with all below it. */
  *getDescendants(node: StructureNode | Absent): Generator<StructureNode> {
    if (!node) return;
    yield node;
    for (const child of node.children ?? []) yield* this.getDescendants(child);
  }

  /** An address for links inside the application. */
  nodeToUrl(node: StructureNode | Absent): string | null {
    return nodeToCommands(node)?.join('/') ?? null;
  }

  isRoot(state: RouterStateSnapshot): boolean {
    return !this.getSegments(state).length;
  }

  getSegments(state: RouterStateSnapshot): string[] {
    return getRoutes(this.demand(state, 'snapshot')).flatMap(({ url }) => url.map(({ path }) => path));
  }

  getCommandsFromSnapshot({ url }: RouterStateSnapshot): string[] {
    const segments = this.router.parseUrl(url).root.children['primary']?.segments ?? [];
    return ['/', ...segments.map(({ path }) => path)];
  }

  /** The home page shows the root. */
  getNodeFromSnapshot(state: RouterStateSnapshot): StructureNode | null {
    const route = getRoutes(state).find(({ component }) => component === NodeOutlet);
    if (route) return this.getNode(route.params['nodeId'] as string);
    return this.isRoot(state) ? this.structure : null;
  }

  private follow(event: NavigationOver): void {
    const { url, routerState } = this.router;
    this.current = this.getNodeFromSnapshot(routerState.snapshot);
    // Where a navigation failed, this is still the page on which it began: what its modals hold stays.
    const [path] = url.split(';');
    const { previous } = this;
    const isRecovery = event instanceof NavigationEnd && !(previous?.event instanceof NavigationEnd);
    if (isRecovery || path !== previous?.path) this.modals.closeAll();
    this.previous = { event, path };
    this.navigationEnd.next(this.current);
  }

  private demand<T>(value: T | Absent, name: string): T {
    if (value) return value;
    throw this.errors.createNotFoundError(name);
  }
}

const isOver = (event: unknown): event is NavigationOver =>
  event instanceof NavigationEnd || event instanceof NavigationCancel || event instanceof NavigationError;

/** From the outermost route to the innermost. */
function getRoutes({ root }: RouterStateSnapshot): ActivatedRouteSnapshot[] {
  const routes = [];
  for (let route: ActivatedRouteSnapshot | null = root; route; route = route.firstChild) routes.push(route);
  return routes;
}
