import { Subject, filter, fromEvent, merge } from 'rxjs';

const asked = new Subject<void>();
const answered = new Subject<void>();
const isFileInput = ({ target }: Event) => target instanceof HTMLInputElement && target.type === 'file';

/** The page has the focus back only a moment after the answer. */
const settling = 1000;

/** What the page itself has the system open: choosers, cameras, print and questions. Who turns to them has not left. */
export const SystemPrompts = {
  opened: merge(
    asked,
    fromEvent(window, 'beforeprint'),
    fromEvent(document, 'click', { capture: true }).pipe(filter(isFileInput)),
  ),
  /** Choosers of files tell nothing that could be relied on. */
  closed: merge(answered, fromEvent(window, 'afterprint')),

  /** Around whatever may ask the user something: for a permission, a face or a finger. */
  async during<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
    asked.next();
    try {
      return await ask();
    } finally {
      setTimeout(() => answered.next(), settling);
    }
  },
};
