/*
 * Lists the child routes of the kit page, each with a component that is fetched only when its
 * route is opened. The router takes the first route that matches, but the paths on one level all
 * differ and are compared by whole segments, so their order has no effect on what opens: "tabs"
 * and "tables" don't get in each other's way. There is no route for an empty path, so the parent's
 * address alone opens no exhibit. A new exhibit needs a path, an import and the name of the class
 * that its module exports.
 */
import { Routes } from '@angular/router';

/** One page for each family of components; its path is its name in the list. */
export const exhibits: Routes = [
  { path: 'buttons', loadComponent: () => import('./exhibits/buttons').then((file) => file.ButtonsExhibit) },
  { path: 'icons', loadComponent: () => import('./exhibits/icons').then((file) => file.IconsExhibit) },
  { path: 'modals', loadComponent: () => import('./exhibits/modals').then((file) => file.ModalsExhibit) },
  {
    path: 'feedback',
    // The import stands inside a function, so nothing is loaded while the routes are being set up.
    // Its path is written out in full, as bundlers need a literal to split off a chunk. The then()
    // picks the class, because the module exports it by name and not as its default.
    loadComponent: () => import('./exhibits/feedback').then((file) => file.FeedbackExhibit),
  },
  {
    path: 'messages',
    loadComponent: () => import('./exhibits/messages').then((file) => file.MessagesExhibit),
  },
  {
    path: 'containers',
    loadComponent: () => import('./exhibits/containers').then((file) => file.ContainersExhibit),
  },
  { path: 'lists', loadComponent: () => import('./exhibits/lists').then((file) => file.ListsExhibit) },
  {
    path: 'navigation',
    loadComponent: () => import('./exhibits/navigation').then((file) => file.NavigationExhibit),
  },
  {
    path: 'carousels',
    loadComponent: () => import('./exhibits/carousels').then((file) => file.CarouselsExhibit),
  },
  {
    path: 'notifications',
    loadComponent: () => import('./exhibits/notifications').then((file) => file.NotificationsExhibit),
  },
  { path: 'locks', loadComponent: () => import('./exhibits/locks').then((file) => file.LocksExhibit) },
  { path: 'steps', loadComponent: () => import('./exhibits/steps').then((file) => file.StepsExhibit) },
  {
    path: 'tabs',
    // The only exhibit with routes of its own, which its tabs can lead to. They are relative to
    // it: below "kit", the first is reached at "kit/tabs/messages".
    loadComponent: () => import('./exhibits/tabs').then((file) => file.TabsExhibit),
    children: [
      {
        path: 'messages',
        // Loads the same component as the "messages" route further up. The two don't clash, since
        // they stand on different levels, and the module is fetched once for both.
        loadComponent: () => import('./exhibits/messages').then((file) => file.MessagesExhibit),
      },
      {
        path: 'buttons',
        loadComponent: () => import('./exhibits/buttons').then((file) => file.ButtonsExhibit),
      },
    ],
  },
  { path: 'tables', loadComponent: () => import('./exhibits/tables').then((file) => file.TablesExhibit) },
  { path: 'records', loadComponent: () => import('./exhibits/records').then((file) => file.RecordsExhibit) },
  { path: 'tree', loadComponent: () => import('./exhibits/tree').then((file) => file.TreeExhibit) },
  {
    path: 'language',
    loadComponent: () => import('./exhibits/language').then((file) => file.LanguageExhibit),
  },
  { path: 'texts', loadComponent: () => import('./exhibits/texts').then((file) => file.TextsExhibit) },
  { path: 'editors', loadComponent: () => import('./exhibits/editors').then((file) => file.EditorsExhibit) },
  { path: 'numbers', loadComponent: () => import('./exhibits/numbers').then((file) => file.NumbersExhibit) },
  {
    path: 'passwords',
    loadComponent: () => import('./exhibits/passwords').then((file) => file.PasswordsExhibit),
  },
  { path: 'forms', loadComponent: () => import('./exhibits/forms').then((file) => file.FormsExhibit) },
  { path: 'choices', loadComponent: () => import('./exhibits/choices').then((file) => file.ChoicesExhibit) },
  { path: 'files', loadComponent: () => import('./exhibits/files').then((file) => file.FilesExhibit) },
  {
    path: 'signatures',
    loadComponent: () => import('./exhibits/signatures').then((file) => file.SignaturesExhibit),
  },
  {
    path: 'searches',
    loadComponent: () => import('./exhibits/searches').then((file) => file.SearchesExhibit),
  },
  { path: 'links', loadComponent: () => import('./exhibits/links').then((file) => file.LinksExhibit) },
  {
    path: 'hierarchy',
    loadComponent: () => import('./exhibits/hierarchy').then((file) => file.HierarchyExhibit),
  },
  { path: 'places', loadComponent: () => import('./exhibits/places').then((file) => file.PlacesExhibit) },
  { path: 'dates', loadComponent: () => import('./exhibits/dates').then((file) => file.DatesExhibit) },
  { path: 'filters', loadComponent: () => import('./exhibits/filters').then((file) => file.FiltersExhibit) },
  { path: 'display', loadComponent: () => import('./exhibits/display').then((file) => file.DisplayExhibit) },
  { path: 'content', loadComponent: () => import('./exhibits/content').then((file) => file.ContentExhibit) },
  { path: 'shell', loadComponent: () => import('./exhibits/shell').then((file) => file.ShellExhibit) },
];
