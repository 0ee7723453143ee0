/*
 * Binds the tokens of `lateTokens` through `provideLate`, waits for `load`, then injects each in
 * turn, so that a binding which cannot be built fails here.
 */
import { TestBed } from '@angular/core/testing';
import { startCore } from './core/testing/start-core';
import { LateProviders, provideLate } from './late-providers';
import { lateTokens } from './late-tokens';

describe('late providers', () => {
  it('give everything that signed-in screens ask for by token', async () => {
    startCore({ providers: provideLate(...Object.values(lateTokens)) });
    await TestBed.inject(LateProviders).load();
    for (const token of Object.values(lateTokens)) expect(TestBed.inject<unknown>(token)).toBeTruthy();
  });
});
