/*
 * Shows markdown editors, inputs for a value or an expression, and the errors of a control group.
 * One failing control is shared by an editor, an expression input and the group, so its error can
 * be seen in all three places.
 */
import { Component } from '@angular/core';
import { DeepErrorLine } from '@library/controls/error/deep-error-line';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { Expression } from '@library/inputs/expression/expression';
import { MarkdownEditor } from '@library/inputs/markdown-editor/markdown-editor';

/**
 * The text must stay at the left margin and keep its blank lines: they part heading, paragraph and
 * list, and in Markdown four spaces of indent would make code of it.
 */
const sample = `## Before you begin

Wear a **helmet** and *gloves*. Ask the [site office](tel:020-7946-0000) for the key.

- Check the ladder
- Check the lamp
`;

@Component({
  selector: 'kv-editors-exhibit',
  imports: [DeepErrorLine, Expression, MarkdownEditor],
  template: `
    <h2>Markdown</h2>
    <kn-markdown-editor preview label="Instructions" [value]="sample" />
    <div class="columns">
      <kn-markdown-editor label="Empty" placeholder="What must people know?" />
      <kn-markdown-editor label="Wrong" [control]="wrong" />
      <kn-markdown-editor preview label="Disabled" disabled="true" [value]="sample" />
    </div>
    <h2>A value or an expression</h2>
    <div class="columns">
      <kn-expression placeholder="A number" />
      <kn-expression label="Expression" [value]="{ value: 'workers - helmets', isExpression: true }" />
      <kn-expression label="Wrong expression" [control]="sum" />
      <kn-expression label="Wrong" [control]="wrong" />
      <kn-expression label="Disabled" disabled="true" [value]="{ value: '12', isExpression: false }" />
    </div>
    <h2>What is wrong with a group</h2>
    <kn-error-deep [control]="group" />
    <kn-error-deep errorMessage="Please look at the fields above" [control]="group" />
  `,
  styleUrl: './exhibit.css',
})
export class EditorsExhibit {
  protected readonly sample = sample;
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));
  /**
   * The value is the fourth argument, so null fills the three before it. The expression lacks its
   * right operand, and no error is supplied by hand.
   */
  protected readonly sum = new KnControl(null, null, null, { value: 'workers -', isExpression: true });
  /**
   * Stands below the failing control because it reads that field while it is being initialized.
   */
  protected readonly group = new KnControlGroup({ first: new KnControl(), second: this.wrong });

  constructor() {
    // Field initializers run before this body, so the control is already part of the group when it
    // is marked.
    this.wrong.markAsTouched();
  }
}
