import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import type { RunningBackend } from '../../local/server.ts';
import type { Person } from '../person.ts';
import { button } from './browser.ts';

// What journeys through the scanner share.

export const seen = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();

/** A picture of the demo, as somebody's photo. */
export const photoOf = (name: string) => ({
  name: `${name}.jpg`,
  mimeType: 'image/jpeg',
  buffer: readFileSync(join(import.meta.dirname, `../../supabase/seed/media/${name}.jpg`)),
});

export async function addPhotos(
  page: Page,
  photos: ReturnType<typeof photoOf>[],
  control = 'Importer une photo',
) {
  const chooser = page.waitForEvent('filechooser');
  await button(page, control).click();
  await (await chooser).setFiles(photos);
}

export const setBalance = ({ db }: RunningBackend, { id }: Person, balance: number) =>
  db.query(
    'update scanner_credit_wallets set balance = $2, period_balance = 0 where account_id = $1',
    [id, balance],
  );
