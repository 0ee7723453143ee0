import { FormData } from '@sdk';

/** A record to store. Until one of the callbacks is called the form is busy and takes no answers. */
export interface FormSubmitEvent {
  data: FormData;
  /** After it was stored, with what the platform gave back. The form goes on with that. */
  done: (saved?: FormData | null) => void;
  /** When it was not stored. The form stays as it is. */
  cancel: () => void;
}
