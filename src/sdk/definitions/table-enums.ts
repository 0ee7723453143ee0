/**
 * Lists the texts that tell table sources, detail modules, detail templates and cell templates
 * apart; the cell templates are written in lower case.
 */
export enum TableSourceType {
  Bucket = 'Bucket',
  Users = 'Users',
  Company = 'Company',
}

export enum TableDetailModuleType {
  Table = 'Table',
}

export enum TableDetailTemplate {
  PageView = 'PageView',
  PageViewHideEmptyTables = 'PageViewHideEmptyTables',
  MenuView = 'MenuView',
}

export enum CellTemplateType {
  Lozenge = 'lozenge',
  Icon = 'icon',
  Image = 'image',
}
