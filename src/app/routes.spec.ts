/*
 * Checks which content the addresses of the signed-in area open, and what remains of the
 * navigation once unknown content is taken out. Both tests share one navigation structure and one
 * small set of content kinds, whose screens print a title that tells them apart.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, withComponentInputBinding } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { StructureNodeType, UserInfo } from '@sdk';
import { page } from 'vitest/browser';
import { withKnownContent } from './content/navigation/known-content';
import { ShellNavigationService } from './content/navigation/navigation-service';
import { ContentKinds, OpenContent } from './content/node/content-kinds';
import { ContentOptions } from './content/node/content-screen';
import { ShellTK } from './core/dictionaries/shell';
import { Authentication } from './core/session/auth-service';
import { startCore } from './core/testing/start-core';
import { routes } from './routes';

@Component({ template: '{{ title() }}' })
class Screen {
  readonly title = input('');
}

const { Custom, Dashboard, Empty, Form, Link } = StructureNodeType;

const garden = { nodeId: '1', type: Custom, definitionIdentifier: 'garden' };
const dashboard = { nodeId: '9', type: Dashboard };
const structure = {
  nodeId: '0',
  type: Empty,
  children: [
    garden,
    dashboard,
    { nodeId: '2', type: Empty, children: [dashboard] },
    { nodeId: '3', type: Form, definitionLabel: 'Incident', children: [dashboard] },
    { nodeId: '4', type: Link, url: 'a.example' },
  ],
};

/**
 * Mirrors the two stages of a content kind: the first call stands for loading the script, the
 * second receives the options read from the address and names the screen.
 */
const show = (name: (options: ContentOptions) => string) => async (): Promise<OpenContent> => {
  return async (options) => ({ component: Screen, inputs: { title: name(options) } });
};
const kinds: ContentKinds = {
  'custom/garden': show(() => 'Garden'),
  'custom/sign-in': show(() => 'Register'),
  Form: show(({ bucket, id }) => `Record ${id} of ${bucket}`),
};

// Published content takes at most three segments below a node: in `custom/garden/and/so/on` the
// first three could fit, but `so/on` is left over, so the wildcard answers. A bare `/n/1` gets to
// the garden through the type and identifier of its node.
it.each([
  ['/n/1/custom/garden', 'Garden'],
  ['/n/1', 'Garden'],
  ['/~sign-in;location=3', 'Register'],
  ['/n/1/form-data/incidents/7', 'Record 7 of incidents'],
  ['/form-data/incidents/7', 'Record 7 of incidents'],
  ['/n/1/custom/garden/and/so/on', ShellTK.ErrorContentNotFound],
  ['/no/such/address/at/all', ShellTK.ErrorContentNotFound],
])('%s shows "%s"', async (address, expected) => {
  vi.spyOn(console, 'log').mockReturnValue();
  // The signed-in screens, for whoever has got that far.
  const { children } = routes.at(-1)!;
  // Only the children are routed, so the guards of the area around them do not run.
  startCore({
    providers: [
      provideRouter(children!, withComponentInputBinding()),
      { provide: ContentKinds, useValue: kinds },
    ],
  });
  TestBed.inject(Authentication).userInfo = { id: '1', username: 'ivo' } as UserInfo;
  TestBed.inject(ShellNavigationService).structure = structure;
  await RouterTestingHarness.create(address);
  await expect.element(page.getByText(expected)).toBeVisible();
});

// Dashboards have no kind here, so node 9 goes wherever it stands, and group 2 goes with it, being
// left empty. Node 3 stays without children and takes its name from `definitionLabel`; the link
// needs no kind.
it('leave nothing in the navigation that they cannot show, nor an entry without a name that has one', () => {
  const shown = withKnownContent(structure, kinds).children!;
  expect(shown.map(({ nodeId, name, children }) => [nodeId, name, children?.length])).toEqual([
    ['1', undefined, 0],
    ['3', 'Incident', 0],
    ['4', undefined, 0],
  ]);
});
