import { TableManager } from './table-manager';

export class UsersTableManager extends TableManager {}
