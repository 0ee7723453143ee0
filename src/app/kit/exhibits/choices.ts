/*
 * Shows check boxes, multiple choices, radio buttons, lists and switches, each in its usual
 * states: empty, chosen, wrong and disabled. The template does the work, and the class only
 * supplies the data. Three lists of options feed the inputs that offer a choice, and a single
 * control that never becomes valid stands behind every example labelled "Wrong". Chosen values are
 * taken from those lists by position, so adding an option at the front or changing the order
 * changes what the examples show.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { Help } from '@library/kit/help/help';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { CheckboxContainer } from '@library/inputs/checkbox/checkbox-container';
import { MultiChoice } from '@library/inputs/multi-choice/multi-choice';
import { BoolRadios } from '@library/inputs/radio/bool-radios';
import { ContentRadios } from '@library/inputs/radio/content-radios';
import { Radio } from '@library/inputs/radio/radio';
import { Select } from '@library/inputs/select/select';
import { Switch } from '@library/inputs/switch/switch';

/**
 * CheckboxContainer has to stay among the imports although no tag is named after it: it is used as
 * an attribute on a plain div, and Angular doesn't complain about an attribute that it doesn't
 * know. The row would merely stop ticking its box. Note that disabled="true" hands over a string,
 * while [value]="true" hands over a boolean.
 */
@Component({
  selector: 'kv-choices-exhibit',
  imports: [BoolRadios, Checkbox, CheckboxContainer, ContentRadios, Help, MultiChoice, Radio, Select, Switch],
  template: `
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
    <h2>Several of a few</h2>
    <div class="columns">
      <kn-multi-choice label="Weather" [options]="weather" />
      <kn-multi-choice label="Two at most" maxLength="2" [options]="weather" [value]="weather.slice(0, 2)" />
      <kn-multi-choice label="Wrong" [options]="weather" [control]="wrong" />
      <kn-multi-choice label="Disabled" [options]="weather" [value]="weather.slice(1)" disabled="true" />
    </div>
    <kn-multi-choice label="With content" [options]="cranes" [value]="cranes.slice(1)" />
    <kn-multi-choice label="Boxes alone" class="hide-icon" [options]="cranes" [value]="cranes.slice(1)" />
    <kn-multi-choice class="inline" label="Inline" [options]="weather" />
    <kn-multi-choice class="survey" label="In a survey" columns="4" [options]="weather" />
    <h2>Radio buttons</h2>
    <div class="columns">
      <kn-radio label="Weather" [options]="weather" [value]="weather[1]" />
      <kn-radio label="In columns" direction="Column" [options]="weather" />
      <kn-radio label="Wrong" [options]="weather" [control]="wrong" />
      <kn-radio label="No longer offered" [options]="weather" value="Hail" />
      <kn-radio label="Disabled" [options]="weather" [value]="weather[0]" disabled="true" />
      <kn-radio class="warning" label="Warning" [options]="weather" [value]="weather[0]" />
      <kn-radio
        label="Buttons"
        boolTemplate="Button"
        valueProperty="value"
        [options]="answers"
        [value]="true"
      />
      <kn-radio
        label="Buttons"
        boolTemplate="Button"
        valueProperty="value"
        [options]="answers"
        [value]="false"
      />
      <kn-radio
        label="Disabled buttons"
        boolTemplate="Button"
        valueProperty="value"
        disabled="true"
        [options]="answers"
        [value]="false"
      />
      <kn-radio label="Tick or cross" valueProperty="value" [options]="answers" [value]="true">
        <kn-bool-radios options />
      </kn-radio>
      <kn-radio label="Tick or cross" valueProperty="value" [options]="answers" [value]="false">
        <kn-bool-radios options />
      </kn-radio>
    </div>
    <kn-radio label="With content" [options]="cranes" [value]="cranes[0]"
      ><kn-content-radios options
    /></kn-radio>
    <kn-radio label="Boxes alone" [options]="cranes" [value]="cranes[0]">
      <kn-content-radios options class="hide-icon" />
    </kn-radio>
    <kn-radio class="inline" label="Inline" [options]="weather" />
    <kn-radio class="survey" label="In a survey" columns="4" [options]="weather" [value]="weather[2]" />
    <h2>Lists</h2>
    <div class="columns">
      <kn-select label="Weather" placeholder="Choose" [options]="weather" />
      <kn-select label="Without a placeholder" [options]="weather" />
      <kn-select label="Chosen" placeholder="None" [options]="weather" [value]="weather[1]" />
      <kn-select label="No longer offered" [options]="weather" value="Hail" />
      <kn-select label="Wrong" placeholder="Choose" [options]="weather" [control]="wrong" />
      <kn-select label="Disabled" [options]="weather" [value]="weather[1]" disabled="true" />
      <kn-select class="warning" label="Warning" [options]="weather" [value]="weather[1]" />
      <kn-select class="floating" label="Floating" placeholder="Choose" [options]="weather" />
      <kn-select class="floating" label="Floating, chosen" [options]="weather" [value]="weather[1]" />
      <kn-select class="table-cell" label="In a table" [options]="weather" [value]="weather[1]" />
    </div>
    <kn-select class="inline" label="Inline" [options]="weather" [value]="weather[1]" />
    <h2>Switches</h2>
    <div class="columns">
      <kn-switch label="Off" />
      <kn-switch label="On" [value]="true" />
      <kn-switch label="Wrong" [control]="wrong" />
      <kn-switch label="Disabled" disabled="true" />
      <kn-switch label="Disabled, on" [value]="true" disabled="true" />
    </div>
  `,
  styleUrl: './exhibit.css',
})
export class ChoicesExhibit {
  /**
   * Kept in a field, so that a chosen value is the very object that stands among the options:
   * weather[1] is Rain, and weather.slice(0, 2) is Dry and Rain, which fills the choice of two at
   * most from the start. "Hail" must stay out of this list, as two examples use it for a value
   * that is no longer offered.
   */
  protected readonly weather = ['Dry', 'Rain', 'Snow', 'Storm'].map((name) => ({ name }));
  /**
   * These are used with valueProperty="value", so an input holds true or false and not the whole
   * object. The examples with false matter most: it is an answer, and must not look like a
   * question left open.
   */
  protected readonly answers = [
    { name: 'Yes', value: true },
    { name: 'No', value: false },
  ];
  /**
   * The content is Markdown, where the line break ends the heading and begins the paragraph.
   * cranes[0] chooses the tower crane, cranes.slice(1) only the mobile one.
   */
  protected readonly cranes = [
    { name: 'Tower', content: '### Tower crane\nFor loads up to **12 t**, within 60 m of its foot.' },
    { name: 'Mobile', content: '### Mobile crane\nFor a day or two. *Needs firm ground.*' },
  ];
  /**
   * The function returns its error whatever the value is, so no choice makes it go away. One
   * instance serves five inputs, one of each kind, and whatever is done to its state shows in all
   * of them.
   */
  protected readonly wrong = new KnControl(() => ({ message: 'Please confirm' }));

  constructor() {
    // A new control counts as untouched, and form fields commonly hold back their errors until
    // somebody has been there. Marked here, before the first rendering, the examples are wrong
    // from the start.
    this.wrong.markAsTouched();
  }
}
