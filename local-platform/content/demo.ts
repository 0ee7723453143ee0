/*
 * Assembles the content of the demo tenant from the modules beside it: settings, users, roles,
 * claims, companies, units, assets and projects. Two lists of projects come out of it. The one
 * inside demo holds the projects as their own modules define them, and firstOnDevice holds the
 * same three with the offline flag set anew for two. The order of both lists is harbour, depot,
 * ferry.
 */
import { assets } from './assets.ts';
import { claims } from './claims.ts';
import { depot } from './depot.ts';
import { ferry } from './ferry.ts';
import { harbour } from './harbour/project.ts';
import { roles } from './roles.ts';
import type { PlatformContent, Project } from './shapes.ts';
import { units } from './units.ts';
import { users } from './users.ts';

/** The demo tenant: a builder of harbours with three projects. */
export const demo: PlatformContent = {
  tenant: 'default',
  // The application of the start page's development block.
  applications: {
    'com.korvane.veldra.development':
      'ZGV2ZWxvcG1lbnQtb25seS1ub3QtYS1zZWNyZXQtZGV2ZWxvcG1lbnQtb25seS1ub3QtYS1zZWNyZXQtMDAwMQ',
  },
  applicationUrl: 'http://localhost:8031',
  settings: {
    name: 'Harbour Works',
    isPasswordAuthSupported: true,
    arePushNotificationsEnabled: true,
    isMfaEnforced: true,
    rememberMe: true,
    rememberMeExpiryDays: 30,
    contactName: 'Ada Archer',
    contactEmail: 'help@harbour-works.example',
    contactPhone: '020 794 60000',
    authProviders: [
      {
        id: 1,
        type: 'Okta',
        clientId: 'harbour-works',
        tenant: 'harbour-works.okta.example',
        authorizationEndpoint: '{{platform}}/identity/1/authorize',
      },
      {
        id: 2,
        type: 'KorvaneIdentity',
        clientId: 'com.korvane.veldra.development',
        authorizationEndpoint: '{{platform}}/identity/2/authorize',
      },
    ],
    features: { companies: true, indexing: true, translations: true },
    appInfo: { minVersion: '2.0.0', latestVersion: '2.4.5', webLink: 'http://localhost:8031' },
  },
  allowedFileTypes: [
    { extensions: ['.jpg', '.jpeg'], mimeTypes: ['image/jpeg'] },
    { extensions: ['.png'], mimeTypes: ['image/png'] },
    { extensions: ['.heic'], mimeTypes: ['image/heic'] },
    { extensions: ['.pdf'], mimeTypes: ['application/pdf'] },
    { extensions: ['.txt'], mimeTypes: ['text/plain'] },
    { extensions: ['.mp3'], mimeTypes: ['audio/mpeg'] },
    { extensions: ['.mp4'], mimeTypes: ['video/mp4'] },
  ],
  users,
  roles,
  claims,
  companies: [
    { id: '1', name: 'Harbour Works', status: 'Active' },
    {
      id: '2',
      name: 'North Cranes',
      status: 'Active',
      claims: [{ type: 'insuredUntil', value: '2027-06-30' }],
    },
    { id: '3', name: 'Old Quay Diving', status: 'Inactive' },
  ],
  units,
  assets,
  projects: [harbour, depot, ferry],
};

/**
 * Returns a copy with a new info, so the project inside demo keeps its own flag. Offline comes
 * after the spread and therefore wins: the ferry, defined with true, becomes false in
 * firstOnDevice. The copy is shallow, so forms, documents and the other lists are shared with the
 * original.
 */
const kept = (project: Project, offline: boolean): Project => ({
  ...project,
  info: { ...project.info, offline },
});

/** For whoever tries the application: the project that one chooses first also works without a network. */
export const firstOnDevice = [kept(harbour, true), depot, kept(ferry, false)];
