/** One live object of the application: its fields are read anew at every call. */
export abstract class ProjectContentOptions {
  abstract projectId: string;
  /** Whether the unpublished copy of the project is meant. */
  abstract preview: boolean;
  /** A published content version; the current one when absent. */
  abstract version?: string;
}
