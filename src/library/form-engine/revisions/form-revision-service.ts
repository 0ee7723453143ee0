import { Service, inject } from '@angular/core';
import { ErrorType, FieldType, FormData, KnError } from '@sdk';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { RuntimeField, RuntimeTransition } from '@library/data/runtime-definition';
import { presentField } from '../definition/original-field';
import { FormDebugger } from '../debugger/form-debugger';
import { actionAnswers } from '../workflow/action-answers';
import { FormRevisionStorage } from './form-revision-storage';

/** An action group with the record in which it was answered. */
export interface RevisionData {
  formData: FormData;
  /** With those of its questions whose answers are known. */
  field: RuntimeField;
  /** Why others are not. */
  failure?: unknown;
}

/** Finds what was answered on the way out of a section: later revisions of the record no longer hold it. */
@Service({ autoProvided: false })
export class FormRevisionService {
  private readonly formDebugger = inject(FormDebugger, { optional: true });
  private readonly revisionStorage =
    inject(FormRevisionStorage, { optional: true }) ?? new FormRevisionStorage();
  private answers = new Map<RuntimeField, Promise<RevisionData[]>>();
  private formData: FormData = {};

  /** Asks at once for what the sections will show, while the form is still being drawn. */
  init(formData: FormData, sections: readonly RuntimeField[]): void {
    this.revisionStorage.clear();
    this.formData = formData;
    this.answers = new Map(sections.map((section) => [section, this.findAnswers(section, formData)]));
  }

  /** For what could not be read. */
  askAgain(section: RuntimeField): void {
    this.answers.set(section, this.findAnswers(section, this.formData));
  }

  getRevisionData(section: RuntimeField): Promise<RevisionData[]> {
    return this.answers.get(section) ?? Promise.resolve([]);
  }

  private async findAnswers(section: RuntimeField, formData: FormData): Promise<RevisionData[]> {
    const { fields, transitions } = section;
    const answered = fields.filter((field) => isAnswered(field, transitions, formData));
    if (!answered.length) return [];
    try {
      const revisions = await this.getRevisions(formData);
      return revisions.flatMap((revision) =>
        answered
          .filter((field) => field.showOn === revision._action && isAnswered(field, transitions, revision))
          .map((field) => ({ formData: revision, field })),
      );
    } catch (error) {
      console.error('Failed to fetch form revisions', error);
      return this.standIn(section, formData, error);
    }
  }

  /** The record answers as it is now, but for what a later action has asked again. */
  private standIn(section: RuntimeField, formData: FormData, failure: unknown): RevisionData[] {
    const askedLater = new Set<string>();
    const isKnown = (field: RuntimeField) =>
      !actionAnswers({ fields: [field] }).some((name) => askedLater.has(name));
    const past: RevisionData[] = [];
    for (const entry of formData._history ?? []) {
      for (const each of this.answers.keys()) {
        const taken = { ...formData, _history: [entry] };
        for (const group of each.fields.filter((field) => isAnswered(field, each.transitions, taken))) {
          const fields = group.fields.filter(isKnown);
          const isWhole = fields.length === group.fields.length;
          const field = isWhole ? group : presentField(group, { fields });
          // A record of its own for each: the form shows them one after another.
          if (each === section)
            past.unshift({ formData: { ...formData }, field, ...(!isWhole && { failure }) });
          actionAnswers(group).forEach((name) => askedLater.add(name));
        }
      }
    }
    return past;
  }

  private async getRevisions(formData: FormData): Promise<FormData[]> {
    if (this.formDebugger) throw new Error('Cannot get revision data in debug mode');
    // It waits to be stored for the first time: no further try finds more.
    if (!formData._bucket)
      throw new KnError('Cannot get revision data without form data', ErrorType.NotFound);
    const { revisionStorage } = this;
    const isLoaded = revisionStorage.revisions?.every(({ id }) => id === formData.id);
    if (!isLoaded) await revisionStorage.loadRevisionsByFormData(formData);
    const latest = timeOf(formData);
    return (revisionStorage.revisions ?? []).filter((revision) => timeOf(revision) <= latest);
  }
}

/** Whether the record took the action that asks for the group. */
function isAnswered(
  { type, showOn }: RuntimeField,
  transitions: RuntimeTransition[],
  { _history = [] }: FormData,
): boolean {
  if (type !== FieldType.ActionGroup || !showOn) return false;
  return transitions.some(
    ({ source, action }) =>
      action === showOn && _history.some((entry) => entry.action === action && entry.state === source),
  );
}

/** Not a number for a record without a readable time, which then equals none. */
const timeOf = ({ _lastModifiedAt }: FormData) => +(DateFunctions.safeParseISO(_lastModifiedAt ?? '') ?? NaN);
