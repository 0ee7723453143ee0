import type { Project } from './content/shapes.ts';

export interface ContentVersion {
  name: string;
  version: number;
  preview?: number;
}

/** The content as it was published last; the preview is one step ahead. */
export function versionOf({ version }: Project, isPreview: boolean): ContentVersion {
  return isPreview
    ? { name: `${version}-preview-1`, version, preview: 1 }
    : { name: String(version), version };
}
