import { ShellTK } from '@app/core/dictionaries/shell';
import { resetPlatform } from '@sdk/testing/local-platform';
import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { startTables } from '../../testing/start-tables';
import { openReport } from './open-report';

it('shows the first report on a phone, and what narrows it once that is asked for', async () => {
  await resetPlatform();
  await page.viewport(390, 844);
  await startTables('supervisor');
  const { component, inputs } = await openReport({ tags: ['report', 'severity-pie'] });
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  const start = page.getByLabelText(ShellTK.ReportFilterStartDateLabel);
  const fold = page.getByRole('button', { expanded: false }).first();
  await expect.element(fold).toBeVisible();
  await expect.element(start).not.toBeVisible();
  await fold.click();
  await expect.element(start).toBeVisible();
});
