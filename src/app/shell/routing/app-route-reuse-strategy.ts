import { Service, inject } from '@angular/core';
import {
  ActivatedRouteSnapshot,
  BaseRouteReuseStrategy,
  RouteReuseStrategy,
  RunGuardsAndResolvers,
} from '@angular/router';
import { paramsOf } from '@app/core/address-params';
import { formDataSegment, modulePositionParam, newSegment } from '@app/core/route-segments';

/** Whether the screen of the current route also serves the future one. */
export type ScreenComparison = (future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot) => boolean;

/** A route keeps its screen while only its parameters change, unless its data has a `keepsScreen` of its own. */
@Service()
export class AppRouteReuseStrategy extends BaseRouteReuseStrategy {
  override shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    // Not the snapshot's data, which children inherit.
    const keepsScreen = current.routeConfig?.data?.['keepsScreen'] as ScreenComparison | undefined;
    return keepsScreen ? keepsScreen(future, current) : super.shouldReuseRoute(future, current);
  }
}

/** Has the guards ask before a screen is built anew, also with one around it, and leave alone one that stays. */
export const whenBuiltAnew: RunGuardsAndResolvers = (current, future) => {
  const strategy = inject(RouteReuseStrategy);
  const isKept = (future: Route, current: Route): boolean =>
    !future ||
    !current ||
    (strategy.shouldReuseRoute(future, current) && isKept(future.parent, current.parent));
  return !isKept(future, current);
};

/** For screens that load what they show once. */
export const never: ScreenComparison = () => false;

export const forSameNode: ScreenComparison = (future, current) =>
  'nodeId' in future.params ? isEqual('nodeId', future, current) : future.routeConfig === current.routeConfig;

/** For published content: a list keeps its place while its filters change, a new form what was typed. */
export const forSameContent: ScreenComparison = (future, current) => {
  const has = (name: string) => name in future.params && name in current.params;
  const areBoth = (path: string) =>
    [future, current].every(({ routeConfig }) => routeConfig?.path === path) &&
    isEqual('identifier', future.parent, current.parent);
  const isSameAddress =
    future.routeConfig === current.routeConfig &&
    JSON.stringify(future.params) === JSON.stringify(current.params);
  // Links add parameters of their own; to a new record they are answers.
  const isSameRecord =
    areBoth(`${formDataSegment}/:bucket/:id`) &&
    isEqual('bucket', future, current) &&
    isEqual('id', future, current) &&
    paramsOf(future)['id'] !== newSegment;
  return (
    isSameAddress ||
    (has('identifier') &&
      isEqual('nodeId', future.parent, current.parent) &&
      isEqual('identifier', future, current) &&
      isEqual(modulePositionParam, future, current)) ||
    (has('mode') && has('id') && isEqual('id', future, current)) ||
    isSameRecord ||
    areBoth('user-profile') ||
    (areBoth('new') && isEqual('$definition', future, current))
  );
};

type Route = ActivatedRouteSnapshot | null;

const isEqual = (name: string, future: Route, current: Route) =>
  (future && paramsOf(future)[name]) === (current && paramsOf(current)[name]);
