import { APIPath } from '../api/api-path';
import type { ProjectContentOptions } from './project-content-options';

/** The segments under which a project, or its unpublished copy, keeps its content and data. */
export function projectPath({ projectId, preview }: ProjectContentOptions): string[] {
  return [APIPath.Projects, projectId, ...(preview ? [APIPath.Preview] : [])];
}
