/** A file is allowed when one entry lists both its extension and its media type. */
export interface AllowedFileType {
  /** In lower case, with the leading dot. */
  extensions: string[];
  mimeTypes: string[];
}
