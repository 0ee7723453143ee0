import { Router, UrlTree } from '@angular/router';
import {
  completeRegistrationSegment,
  externalLinkSegment,
  passwordChangeSegment,
  signInSegment,
} from '../route-segments';

const linkSegments = [passwordChangeSegment, completeRegistrationSegment];

/** Where the application is about to be: while the first guards run, `router.url` is still "/". */
export function getOpeningUrl(router: Router): string {
  const navigation = router.currentNavigation();
  return navigation ? router.serializeUrl(navigation.finalUrl ?? navigation.extractedUrl) : router.url;
}

/** Whether a refusal there belongs to the screen that asked, and ends no session. */
export function isSigningIn(url: UrlTree): boolean {
  const segment = firstSegmentOf(url);
  return segment === signInSegment || (linkSegments.includes(segment) && 'token' in url.queryParams);
}

/** Whether a sign-in can lead back there. */
export function isWorthReturningTo(url: UrlTree): boolean {
  const segment = firstSegmentOf(url);
  return segment !== '' && segment !== signInSegment && !linkSegments.includes(segment);
}

/** The project that a link names. */
export function findLinkedProject(url: UrlTree): string | undefined {
  const isLink = firstSegmentOf(url) === externalLinkSegment;
  return isLink ? url.root.children['primary']?.segments[2]?.path : undefined;
}

function firstSegmentOf(url: UrlTree): string {
  return url.root.children['primary']?.segments[0]?.path ?? '';
}
