/** Paths of the metadata in a collection item. */
export enum CollectionItemMetadataField {
  Id = 'id',
  LastModifiedAt = 'lastModifiedAt',
  LastPublishedAt = 'lastPublishedAt',
  DefinitionIdentifier = '_definitionIdentifier',
  PublishedVersion = '_publishedVersion',
  Rev = '_rev',
  State = '_state',
  Title = '_title',
}
