import { TestBed } from '@angular/core/testing';
import { ContentKinds } from '../content/node/content-kinds';
import { startCore } from '../core/testing/start-core';
import { LateProviders, provideLate } from './late-providers';
import { lateTokens } from './late-tokens';

describe('late providers', () => {
  it('give everything that signed-in screens ask for by token', async () => {
    const kinds = { provide: ContentKinds, useValue: {} };
    startCore({ providers: [kinds, provideLate(...Object.values(lateTokens))] });
    await TestBed.inject(LateProviders).load();
    for (const token of Object.values(lateTokens)) expect(TestBed.inject<unknown>(token)).toBeTruthy();
  });
});
