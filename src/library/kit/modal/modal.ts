import { inject } from '@angular/core';
import { ModalData } from './modal-config';
import { ModalRuntime } from './modal-runtime';

/** Of a component that is shown as a modal: says once what it is given, answers with, and reports while it is open. */
export abstract class Modal<Data = void, Result = void, Report = void> {
  protected readonly data = inject(ModalData) as Data;
  protected readonly runtime: ModalRuntime<Result, Report> = inject(ModalRuntime);
}

// Any component may be opened; one that is no `Modal` takes and answers whatever it likes.
export type DataOf<Component> =
  Component extends Modal<infer Data, infer _Result, infer _Report> ? Data : unknown;
export type ResultOf<Component> =
  Component extends Modal<infer _Data, infer Result, infer _Report> ? Result : unknown;
export type ReportOf<Component> =
  Component extends Modal<infer _Data, infer _Result, infer Report> ? Report : unknown;
