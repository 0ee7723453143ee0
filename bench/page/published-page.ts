import { ApplicationRef, createComponent } from '@angular/core';
import { Field, FieldType } from '@sdk';
import { ContentDisplayService } from '@library/content-display/content-display-service';
import { Page } from '@library/content-display/renderers/page';

const text = '## On site\n\nWear a *helmet*, and report what is [broken](/incident).\n\n';

/** How long a page of texts and pictures takes from its data until it can be read, and how many pictures it asks for. */
export async function measurePage(application: ApplicationRef, size: number) {
  const fields = Array.from({ length: size / 2 }, (_, index): Field[] => [
    { type: FieldType.MultiText, value: text.repeat(3) },
    { type: FieldType.ImageList, value: [{ url: `http://localhost/pictures/${index}`, title: 'A crane' }] },
  ]).flat();
  const start = performance.now();
  const { page } = await application.injector.get(ContentDisplayService).renderPage({ fields });
  const shown = createComponent(Page, {
    environmentInjector: application.injector,
    hostElement: document.body.appendChild(document.createElement('main')),
  });
  shown.setInput('page', page);
  application.attachView(shown.hostView);
  await application.whenStable();
  // Reading it has the page laid out.
  void document.body.offsetHeight;
  const whole = performance.now() - start;
  await new Promise((resolve) => setTimeout(resolve, 500));
  const requests = performance.getEntriesByType('resource');
  return { whole, pictures: requests.filter(({ name }) => name.includes('/pictures/')).length };
}
