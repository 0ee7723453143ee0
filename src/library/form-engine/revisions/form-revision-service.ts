import { Service, inject } from '@angular/core';
import { FieldType, FormData } from '@sdk';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { RuntimeField, RuntimeTransition } from '@library/data/runtime-definition';
import { FormDebugger } from '../debugger/form-debugger';
import { FormRevisionStorage } from './form-revision-storage';

/** An action group with the record in which it was answered. */
export interface RevisionData {
  formData: FormData;
  field: RuntimeField;
}

/** Finds what was answered on the way out of a section: later revisions of the record no longer hold it. */
@Service({ autoProvided: false })
export class FormRevisionService {
  private readonly formDebugger = inject(FormDebugger, { optional: true });
  private readonly revisionStorage =
    inject(FormRevisionStorage, { optional: true }) ?? new FormRevisionStorage();
  private answers = new Map<RuntimeField, Promise<RevisionData[]>>();

  /** Asks at once for what the sections will show, while the form is still being drawn. */
  init(formData: FormData, sections: readonly RuntimeField[]): void {
    this.revisionStorage.clear();
    this.answers = new Map(sections.map((section) => [section, this.findAnswers(section, formData)]));
  }

  getRevisionData(section: RuntimeField): Promise<RevisionData[]> {
    return this.answers.get(section) ?? Promise.resolve([]);
  }

  /** When the revisions cannot be had, the record as it is now stands in for them. */
  private async findAnswers(
    { fields, transitions }: RuntimeField,
    formData: FormData,
  ): Promise<RevisionData[]> {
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
      return answered.map((field) => ({ formData, field }));
    }
  }

  private async getRevisions(formData: FormData): Promise<FormData[]> {
    if (this.formDebugger) throw new Error('Cannot get revision data in debug mode');
    if (!formData._bucket) throw new Error('Cannot get revision data without form data');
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
