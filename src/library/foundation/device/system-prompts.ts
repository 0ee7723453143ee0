import { Subject, filter, fromEvent, merge, switchMap, takeUntil, timer } from 'rxjs';

const asked = new Subject<void>();
const answered = new Subject<void>();
const isFileInput = ({ target }: Event) => target instanceof HTMLInputElement && target.type === 'file';

/** The page has the focus back only a moment after the answer. */
const settling = 1000;

const opened = merge(
  asked,
  fromEvent(window, 'beforeprint'),
  fromEvent(document, 'click', { capture: true }).pipe(filter(isFileInput)),
);
let questions = 0;

/** What the page itself has the system open: choosers, cameras, print and questions. Who turns to them has not left. */
export const SystemPrompts = {
  opened,
  /** Those that tell when they are answered. */
  get areOpen(): boolean {
    return questions > 0;
  },
  /** All of them. Choosers of files tell nothing that could be relied on. */
  closed: merge(answered, fromEvent(window, 'afterprint')).pipe(
    switchMap(() => timer(settling).pipe(takeUntil(opened))),
  ),

  /** Around whatever may ask the user something: for a permission, a face or a finger. */
  async during<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
    questions += 1;
    asked.next();
    try {
      return await ask();
    } finally {
      questions -= 1;
      if (!questions) answered.next();
    }
  },
};
