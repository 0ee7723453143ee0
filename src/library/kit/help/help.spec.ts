/*
 * Renders the help component with one Markdown text and compares the block for paper with the
 * plain words.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Help } from './help';

it('prints the words of its text without their markup', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const help = TestBed.createComponent(Help);
  // Lookalikes stand beside real markup: an underscore inside a word and an asterisk between
  // blanks must survive.
  const content =
    '## Loads\nAt most **40** kg, see [the _rules_](https://a.example), not snake_case or 2 * 3.';
  help.componentRef.setInput('content', content);
  await help.whenStable();
  const printed = help.nativeElement.querySelector('.printed') as HTMLElement;
  expect(printed.textContent).toBe('Loads\nAt most 40 kg, see the rules, not snake_case or 2 * 3.');
});
