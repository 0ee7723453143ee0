/*
 * Checks a submitted document against the project's forms before it is taken, and stops at the
 * first fault by calling refuse. The form is found first, since its versions supply the known
 * fields and the workflow sections. The answers that changed are then tested for shape and files,
 * the new history steps are walked from the stored state to the submitted one, and the newest step
 * decides which answers must be there. Nothing here alters the document or the stored one.
 */
import { isDeepStrictEqual } from 'node:util';
import { answerShapes, isText, listOf, recordOf } from './answer-shapes.ts';
import type { Definition, Field, Project, Transition, User } from './content/shapes.ts';
import type { Document } from './documents.ts';
import { refuse } from './http.ts';
import { noAnswers, unanswered } from './required-answers.ts';

type Answers = Record<string, unknown>;

/**
 * Refuses a submission that no form can have made: answers that its definition does not ask for, that have
 * the wrong shape or are missing, files that never arrived, a step that the workflow does not offer.
 */
export function checkSubmission(
  {
    project,
    bucket,
    user,
    hasFile,
  }: { project: Project; bucket: string; user: User; hasFile: (id: string) => boolean },
  document: Answers,
  stored?: Document,
): void {
  const identifier = document['_definitionIdentifier'] ?? refuse(400, 'The document names no form');
  // All versions of the form are kept, not just the one named: the last one decides the bucket,
  // and older ones still count for fields and workflow steps.
  const versions = project.forms.filter((form) => form.identifier === identifier);
  if (!versions.length) refuse(400, `There is no form ${String(identifier)}`);
  if (versions.at(-1)!.bucket !== bucket) refuse(400, `${String(identifier)} does not belong to ${bucket}`);
  const form =
    versions.find(({ version }) => version === document['_definitionVersion']) ??
    refuse(400, `${String(identifier)} has no version ${String(document['_definitionVersion'])}`);
  // Fields of all versions are pooled, so an answer to a question that a later version dropped is
  // still known. Where versions share an identifier, the later one in the list wins.
  const fields = answerFields(versions.flatMap((form) => form.fields));
  // Only top-level keys are looked at; id and names with a leading underscore belong to the
  // platform, not to the form.
  const unknown = Object.keys(document).find(
    (key) => key !== 'id' && !key.startsWith('_') && !fields.has(key),
  );
  if (unknown) refuse(400, `${String(identifier)} has no field ${unknown}`);
  // What is held already may be from a time when the form asked otherwise.
  const changed = Object.entries(document).filter(([key, value]) => !isDeepStrictEqual(value, stored?.[key]));
  // Only changed answers are passed on, so an old value that no longer fits does not block a
  // submission that leaves it alone.
  checkAnswers(Object.fromEntries(changed), fields, hasFile);
  checkSteps(document, versions, user, stored);
  const isRolling = project.buckets.find((one) => one.identifier === bucket)?.hasRollingVersion;
  // With a rolling version the newest form says what must be answered, even if the document names
  // an older one.
  checkComplete(document, isRolling ? versions.at(-1)! : form, user);
}

function checkAnswers(answers: Answers, fields: Map<string, Field>, hasFile: (id: string) => boolean): void {
  // The loop runs over the fields, not the answers, and calls itself for the items of a repeat.
  for (const [key, { type, fields: inner = [] }] of fields) {
    const value = answers[key];
    // Null counts as no answer here; whether one is required is settled in checkComplete.
    if (value === undefined || value === null) continue;
    const isRight = answerShapes[type] ?? refuse(400, `${key} is a ${type} and holds no answer`);
    if (!isRight(value)) refuse(400, `${key} is no ${type}: ${JSON.stringify(value).slice(0, 200)}`);
    if (type === 'Repeat') {
      for (const item of value as Answers[]) checkAnswers(item, answerFields(inner), hasFile);
    }
    // The shape test above must come first, because filesIn casts the value without looking at it.
    const missing = filesIn(type, value).find(({ id }) => !hasFile(id));
    if (missing) refuse(400, `${key} names the file ${missing.id}, which never arrived`);
  }
}

function filesIn(type: string, value: unknown): { id: string }[] {
  if (type.endsWith('List')) return value as { id: string }[];
  const link = value as { type: string; id: string };
  return type === 'Link' && link.type === 'Attachment' ? [link] : [];
}

/** The fields whose answers stand side by side; those of a repeat stand in its items. */
function answerFields(fields: Field[]): Map<string, Field> {
  const found = new Map<string, Field>();
  for (const field of fields) {
    if (field.identifier) found.set(field.identifier, field);
    if (field.type !== 'Repeat')
      answerFields(field.fields ?? []).forEach((inner, key) => found.set(key, inner));
  }
  return found;
}

/**
 * One entry of the history: the action taken and the state it was taken in, not the state it led
 * to.
 */
interface PastStep {
  state: string;
  action: string;
}

const isHistory = listOf(recordOf({ state: isText, action: isText }));

/** Follows the steps that are new in the history: a submission made offline may bring several. */
function checkSteps(document: Answers, versions: Definition[], user: User, stored?: Document): void {
  // A form without sections has no workflow, so its history is not examined.
  const sections = versions.flatMap(({ fields }) => fields.filter(({ type }) => type === 'Section'));
  if (!sections.length) return;
  const history = (document['_history'] ?? []) as PastStep[];
  if (!isHistory(history)) refuse(400, 'The history is no list of steps');
  const known = (stored?.['_history'] ?? []) as PastStep[];
  // The history has its newest entry first. With 3 entries sent and 1 stored, the first 2 are new,
  // and reversing them gives the order in which they were taken.
  const steps = history.slice(0, history.length - known.length).reverse();
  // The rest must equal the stored history exactly. This also catches a history shorter than the
  // stored one, whose remainder can never match.
  if (!isDeepStrictEqual(history.slice(steps.length), known)) refuse(400, 'The history was rewritten');
  if (!steps.length || steps.at(-1)!.action !== document['_action'])
    refuse(400, 'No workflow action was taken');

  let from = String(stored?.['_state'] ?? 'Start');
  for (const [index, { state, action }] of steps.entries()) {
    // A step ends where the next one begins, and the last ends in the document's own state. From a
    // stored state Open, the steps Open/Send and Sent/Close with _state Closed are checked as Open
    // to Sent, then Sent to Closed.
    const target = steps[index + 1]?.state ?? String(document['_state']);
    // This can only fail for the first new step, as when the stored document has moved on since;
    // later steps start at the target just taken from them.
    if (state !== from) refuse(400, `The document was in the state ${from}, not ${state}`);
    checkStep(sections, user, { source: from, target, action });
    from = target;
  }
}

type Step = Pick<Transition, 'source' | 'target' | 'action'>;

function checkStep(sections: Field[], user: User, step: Step): void {
  const { source, target, action } = step;
  // Holds one flag for each matching transition. No flags means that the workflow lacks the step
  // (400), while flags that are all false mean that this user lacks the role (403).
  const taken = sections.flatMap((section) =>
    transitionsOf(section, step).map(({ role }) => isGranted(user, section.role) && isGranted(user, role)),
  );
  if (!taken.length) refuse(400, `No action "${action}" leads from ${source} to ${target}`);
  if (!taken.includes(true)) refuse(403, `${user.username} may not take the action "${action}"`);
}

/** The last action wants all answers that it asks for, unless it stores drafts. */
function checkComplete(document: Answers, { identifier, fields }: Definition, user: User): void {
  const [taken] = (document['_history'] ?? []) as PastStep[];
  if (!taken) return;
  const { state: source, action } = taken;
  const step = { source, target: String(document['_state']), action };
  // A section asks for its answers only if the user may work in it and one of its transitions for
  // this step is open to the user and validates.
  const isAsking = (section: Field) =>
    isGranted(user, section.role) &&
    transitionsOf(section, step).some(({ role, validate }) => validate !== false && isGranted(user, role));
  const answers = { ...noAnswers([...answerFields(fields).values()]), ...document };
  const [missing] = unanswered(fields.filter(isAsking), answers, {
    action,
    isGranted: (roles) => isGranted(user, roles),
  });
  if (missing) refuse(400, `${identifier} lacks an answer for ${missing.identifier}`);
}

function transitionsOf({ transitions = [] }: Field, { source, target, action }: Step): Transition[] {
  return transitions.filter((one) => one.source === source && one.target === target && one.action === action);
}

/**
 * A missing or empty role list admits everybody; otherwise one shared role is enough. Names are
 * split at commas without trimming, so the list must have no spaces around them.
 */
const isGranted = ({ roles }: User, allowed = '') =>
  !allowed || allowed.split(',').some((role) => roles.includes(role));
