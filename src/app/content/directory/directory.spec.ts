/*
 * Renders the landing page with five buttons and reads its cards back as pairs of text and href.
 * The user starts with one role and is given another later on, so a single run shows both which
 * links become cards and that the list follows the user without a new component.
 */
import { TestBed } from '@angular/core/testing';
import { Authentication } from '@app/core/session/auth-service';
import { startCore } from '@app/core/testing/start-core';
import { StructureNodeType, UserInfo, PublishedContent } from '@sdk';
import { page } from 'vitest/browser';
import { ShellNavigationService } from '../navigation/navigation-service';
import { Directory } from './directory';

it('shows cards for where the user may go, as soon as the user may', async () => {
  startCore({ providers: [{ provide: PublishedContent, useValue: { buildImageUrl: () => undefined } }] });
  const auth = TestBed.inject(Authentication);
  auth.userInfo = { id: '1', username: 'ivo', roles: ['Diver'] } as unknown as UserInfo;
  // Only a Skipper may open this node. The user begins as a Diver, which is why Boat, the first of
  // the buttons, is missing from the first expectation.
  const boat = {
    nodeId: '7',
    type: StructureNodeType.Custom,
    definitionIdentifier: 'boat',
    roles: 'Skipper',
  };
  const root = { nodeId: '0', type: StructureNodeType.Empty, children: [boat] };
  TestBed.inject(ShellNavigationService).structure = root;
  // The spaces around some links belong to the case: Outside comes out without them, and Nowhere,
  // which is nothing but a space, gets no card.
  const links = {
    Boat: '/n/7/custom/boat',
    Record: '/form-data/7/new;$definition=dive',
    Outside: ' https://tides.example ',
    'Log out': ' /logout ',
    Nowhere: ' ',
  };
  const buttons = Object.entries(links).map(([label, link]) => ({ label, link }));
  const fixture = TestBed.createComponent(Directory);
  fixture.componentRef.setInput('compound', { id: 'start', buttons });

  // The log out card has no href, so its pair ends with null.
  const cards = () =>
    page
      .getByRole('listitem')
      .elements()
      .map(({ textContent, firstElementChild }) => [
        textContent.trim(),
        firstElementChild!.getAttribute('href'),
      ]);
  await expect.poll(cards).toEqual([
    ['Record', '/form-data/7/new;$definition=dive'],
    ['Outside', 'https://tides.example'],
    ['Log out', null],
  ]);
  // Boat then comes first, because cards keep the order of the buttons.
  auth.userInfo = { id: '1', username: 'ivo', roles: ['Skipper'] } as unknown as UserInfo;
  await expect.poll(() => cards()[0]).toEqual(['Boat', '/n/7/custom/boat']);
});
