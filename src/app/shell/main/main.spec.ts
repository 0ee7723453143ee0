/*
 * Checks what the main component does to its surroundings while it lives: the theme on the
 * document, the cache of schemas and the question before the window closes. None of this needs its
 * template; creating and destroying the component is enough.
 */
import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { ThemeConfig } from '@app/core/environment';
import { ContentKinds } from '@app/content/node/content-kinds';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { DataDescriptorAdapterCache } from '@library/data/descriptors/data-descriptor-adapter-cache';
import { provideComponentLibrary } from '@library/providers';
import { BucketSchema } from '@sdk';
import { Main } from './main';

describe('kv-main', () => {
  const brand = () => document.documentElement.style.getPropertyValue('--brand');

  function open(themeConfig?: ThemeConfig) {
    forgetVisits();
    const providers = [provideComponentLibrary(), { provide: ContentKinds, useValue: {} }];
    startCore({ providers, themeConfig });
    // Has to be set before the component is created, because its constructor reads the project's
    // theme once.
    TestBed.inject(StoredContext).project = { id: '7', name: 'Bridge', theme: { brand: '#111111' } };
    return TestBed.createComponent(Main);
  }

  it('wears the colours of the project while it is open', () => {
    const fixture = open({ cssVariables: { brand: '#222222' } });
    expect(brand()).toBe('#111111');
    fixture.destroy();
    // Destroying the component puts back the theme of the configuration, here #222222.
    expect(brand()).toBe('#222222');
    open({ disableProjectTheme: true });
    expect(brand()).not.toBe('#111111');
  });

  it('knows nothing any more of what the former project called its records', async () => {
    const schema = (bucket: string) => () => Promise.resolve({ bucket } as BucketSchema);
    open().destroy();
    const { schemas } = TestBed.inject(DataDescriptorAdapterCache);
    // Fills the cache after the first component has come and gone, so that only the second one can
    // empty it. Without that reset the same key would still give "former" below.
    await schemas.get(schema('former'), 'incidents');
    TestBed.createComponent(Main);
    expect(await schemas.get(schema('present'), 'incidents')).toEqual({ bucket: 'present' });
  });

  it('holds back who closes the window with unsaved changes', async () => {
    const fixture = open();
    const isHeldBack = async () => {
      // The listener is added and removed by an effect, which has to run before the event is sent.
      await fixture.whenStable();
      // dispatchEvent gives false when a listener has prevented the default, hence the negation.
      return !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
    };
    expect(await isHeldBack()).toBe(false);
    const editedData = TestBed.inject(EditedDataService);
    editedData.setEditedStatus(fixture, true);
    expect(await isHeldBack()).toBe(true);
    editedData.clearEdited();
    expect(await isHeldBack()).toBe(false);
  });
});
