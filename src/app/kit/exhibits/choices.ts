import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { Help } from '@library/foundation/help/help';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { CheckboxContainer } from '@library/inputs/checkbox/checkbox-container';
import { Switch } from '@library/inputs/switch/switch';

@Component({
  selector: 'kv-choices-exhibit',
  imports: [Checkbox, CheckboxContainer, Help, Switch],
  template: `
    <section>
      <h2>Check boxes</h2>
      <div class="columns">
        <kn-checkbox label="The site is fenced"><kn-help content="On **all** sides." /></kn-checkbox>
        <kn-checkbox label="Ticked" [value]="true" />
        <kn-checkbox label="Wrong" [control]="wrong" />
        <kn-checkbox label="Disabled" disabled="true" />
        <kn-checkbox label="Disabled, ticked" [value]="true" disabled="true" />
        <kn-checkbox
          content="I have read the **safety rules** of this site, and I'll wear a helmet, boots and a vest wherever a sign asks for them."
        />
        <kn-checkbox class="table-cell" label="In a table" [value]="true" />
        <div class="kn-box" style="padding: 0.5rem 1rem" checkboxContainer>
          <div>A row that ticks its box</div>
          <div><kn-checkbox label="Chosen" /></div>
        </div>
      </div>
    </section>
    <section>
      <h2>Switches</h2>
      <div class="columns">
        <kn-switch label="Off" />
        <kn-switch label="On" [value]="true" />
        <kn-switch label="Wrong" [control]="wrong" />
        <kn-switch label="Disabled" disabled="true" />
        <kn-switch label="Disabled, on" [value]="true" disabled="true" />
      </div>
    </section>
  `,
  styleUrl: './exhibit.css',
})
export class ChoicesExhibit {
  protected readonly wrong = new KnControl(() => ({ message: 'Please confirm' }));

  constructor() {
    this.wrong.markAsTouched();
  }
}
