/** One submission: the answers keyed by field identifier, beside what the platform keeps about them. */
export interface FormData {
  id?: string;
  _definitionIdentifier?: string;
  _definitionVersion?: number;
  _openedAt?: string;
  _completedAt?: string;
  _storedAt?: string;
  _state?: string;
  _action?: string;
  _result?: string;
  /** Newest first. */
  _history?: FormDataHistoryEntry[];
  _bucket?: string;
  _seq?: number;
  _seqId?: string;
  _createdAt?: string;
  _createdBy?: string;
  _lastModifiedAt?: string;
  _lastModifiedBy?: string;
  _origin?: unknown;
  _rev?: string;
  /** The submission that this one was started from. */
  _parent?: FormDataParent;
  [answer: string]: unknown;
}

export interface FormDataHistoryEntry {
  state: string;
  action: string;
}

export interface FormDataParent {
  id?: string;
  seqId?: string;
  bucket?: string;
  definitionIdentifier?: string;
  _definitionVersion?: number;
}
