/*
 * Renders three flagged paragraphs against fixed flags and checks which of them appear.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FeatureFlag } from './feature-flag';
import { FeatureFlagProvider } from './feature-flag-provider';

@Component({
  selector: 'kn-test-host',
  imports: [FeatureFlag],
  template: `<p *knFeatureFlag="'pins'">Pins</p>
    <p *knFeatureFlag="'maps'">Maps</p>
    <p *knFeatureFlag="'new'">New</p>`,
})
class TestHost {}

it('shows what is switched on', async () => {
  const flags: FeatureFlagProvider = { get: async () => ({ pins: 'yes', maps: false }) };
  TestBed.configureTestingModule({ providers: [{ provide: FeatureFlagProvider, useValue: flags }] });
  const fixture = TestBed.createComponent(TestHost);
  // The directive awaits the flags before it adds a view, so the text is polled. 'maps' is false
  // and 'new' is unlisted, so neither shows.
  await expect.poll(() => fixture.nativeElement.textContent.trim()).toBe('Pins');
});
