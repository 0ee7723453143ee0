/**
 * Lists the actions that a permission can name, each spelled as its own key.
 */
export enum PermissionAction {
  List = 'List',
  Read = 'Read',
  Retrieve = 'Retrieve',
  Add = 'Add',
  Invite = 'Invite',
  Update = 'Update',
  Delete = 'Delete',
}
