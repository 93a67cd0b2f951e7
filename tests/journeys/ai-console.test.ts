import type { Page } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { standInAi } from '../../local/functions/ai/stand-in.ts';
import { makeStaff, type Person } from '../person.ts';
import { button, holdBack, openPlace, press } from './browser.ts';

const place = openPlace();

/**
 * Works as an assertion, because the wait rejects if no visible match turns up. Hidden copies of
 * the text are filtered out before the first is taken, so they neither satisfy nor block it.
 */
const see = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();

/** The prompt of the next question that somebody asks the assistant. */
async function nextPrompt(person: Person): Promise<string | undefined> {
  // The spy sits on Gemini alone and still lets the call through. The agent must therefore be set
  // to Gemini by the time this runs, which the steps before it in the test see to.
  const ask = vi.spyOn(standInAi.gemini!, 'ask');
  const { error } = await person.client.functions.invoke('beauty-assistant', {
    body: {
      ...{ conversationId: null, pageId: null, contextKind: 'NONE', contextId: null },
      message: 'Quelle crème pour le soir ?',
    },
  });
  expect(error).toBeNull();
  // Read before the restore, which also forgets the recorded calls. The result is undefined if the
  // question did not reach Gemini.
  const prompt = ask.mock.calls[0]?.[0].instructions;
  ask.mockRestore();
  return prompt;
}

test('staff change an agent’s model and prompt, which the next question gets', async () => {
  const staff = await makeStaff(place.backend);
  const page = await place.open(staff, '/ai/agents');
  await page.getByRole('tab', { name: 'Agent IA' }).click();
  await press(page, 'Déplier « Assistant beauté »');
  const provider = page.getByRole('radiogroup', { name: 'Fournisseur primaire' });
  await provider.getByRole('radio', { name: 'Gemini' }).click();
  const model = page.getByRole('radiogroup', { name: 'Modèle primaire' });
  await model.getByRole('radio', { name: 'gemini-2.5-pro', exact: true }).click();
  await page.getByLabel('Plafond en dollars (vide = aucun plafond)').fill('5.50');
  await press(page, 'Enregistrer');
  await see(page, 'Configuration enregistrée.');
  // A colleague turns to another provider meanwhile: no model ends beside the wrong one.
  const asked = async () =>
    (
      await place.backend.db.query(
        `select provider_primary, model_primary from ai_agents where code = 'AGENT-016'`,
      )
    ).rows;
  // The open page still holds the gemini-2.5-pro configuration it saved, so its next save starts
  // from values that are out of date.
  await place.backend.db.query(
    `update ai_agents set provider_primary = 'openai', model_primary = 'gpt-5' where code = 'AGENT-016'`,
  );
  await model.getByRole('radio', { name: 'gemini-2.5-flash', exact: true }).click();
  await press(page, 'Enregistrer');
  await see(page, "Changé entre-temps par quelqu'un d'autre : openai gpt-5");
  // The refused save wrote neither column. Had the model alone gone in, gemini-2.5-flash would now
  // stand beside openai.
  expect(await asked()).toEqual([{ provider_primary: 'openai', model_primary: 'gpt-5' }]);
  // The same form goes through at the second press, once the message has shown what the colleague
  // stored. Provider and model are then replaced together.
  await press(page, 'Enregistrer');
  await see(page, 'Configuration enregistrée.');
  expect(await asked()).toEqual([
    { provider_primary: 'gemini', model_primary: 'gemini-2.5-flash' },
  ]);

  // 500 lies below the lower bound of 1 000 ms, so the form answers with the permitted range.
  await page.getByLabel('Délai maximal par appel').fill('500');
  await press(page, 'Enregistrer');
  await see(page, 'Le délai doit être compris entre 1 000 et 300 000 ms.');

  await page.goto('/ai/prompts');
  const draft = page.getByRole('textbox', { name: 'Créer une nouvelle version' });
  await draft.fill('Pour un autre agent.');
  await page.getByRole('tab', { name: 'Assistant beauté' }).click();
  await see(page, 'Aucune version enregistrée pour cet agent.');
  // Changing agent empties the field. Text kept here could be saved as a prompt of the wrong
  // agent.
  expect(await draft.inputValue()).toBe('');
  await draft.fill('Réponds en alexandrins.');
  // What is typed on while it is being saved is not part of it.
  const letGo = await holdBack(page, '**/rpc/admin_create_prompt_version');
  // The request leaves with the short text and its answer is held, so the longer text below is
  // typed while the save is still under way.
  await press(page, 'Enregistrer comme brouillon');
  await draft.fill('Réponds en alexandrins, ou en haïkus.');
  letGo();
  await see(page, 'Jamais activée (brouillon)');
  expect(await draft.inputValue()).toBe('Réponds en alexandrins, ou en haïkus.');

  const person = await place.member();
  await place.backend.db.query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [
    person.id,
  ]);
  // A saved draft must not reach members: the version exists by now, but it has not been
  // activated.
  expect(await nextPrompt(person)).not.toContain('alexandrins');
  await press(page, 'Activer');
  await press(page, 'Confirmer');
  await see(page, 'Active');
  await see(page, /^Activée le/);
  // Exact equality shows two things: activation took effect on the next question, and the stored
  // version is the text as it was when saved, without the haikus typed later.
  expect(await nextPrompt(person)).toBe('Réponds en alexandrins.');
});

test('a brand that a scan did not find gets its site, and is done with', async () => {
  const staff = await makeStaff(place.backend);
  await place.backend.db.query(
    `select record_brand_lookup('marque', null, 'Marque', null, 'BRAND_NOT_FOUND')`,
  );
  const page = await place.open(staff, '/ai/brand-directory');
  await page.getByRole('tab', { name: 'À retravailler' }).click();
  await press(page, 'Ajouter le site');
  const sites = page.getByLabel(/^Sites officiels/);
  // A lone space counts as no site at all.
  await sites.fill(' ');
  await press(page, 'Enregistrer');
  await see(page, 'Indique au moins un site.');
  // One good entry does not carry a bad one along. The message names just the bare IP address, and
  // the form stays open for correction.
  await sites.fill('https://www.Marque.fr/x 10.0.0.1');
  await press(page, 'Enregistrer');
  await see(page, 'Adresses non reconnues : 10.0.0.1');
  await sites.fill('https://www.Marque.fr/x');
  await page.getByText('marque.fr', { exact: true }).waitFor();
  await press(page, 'Enregistrer');
  await see(page, 'Enregistré — utilisé dès le prochain scan.');

  await press(page, 'Marquer traité');
  await see(page, 'Rien à retravailler ici.');
  await button(page, 'Traités').click();
  await button(page, 'Rouvrir').waitFor();
  await page.getByRole('tab', { name: 'Sites trouvés' }).click();
  await press(page, 'Ouvrir la marque Marque');
  // An answer that comes after "back" leaves the next form alone.
  const letGo = await holdBack(page, '**/rpc/admin_upsert_brand_site');
  await press(page, 'Enregistrer');
  await press(page, 'Retour à la liste');
  await press(page, 'Ajouter une marque');
  letGo();
  // Waits for the late message to be in the document, visible or not, so the steps below run after
  // the answer has landed. If that answer had closed the new form, its back button would be gone
  // and the next press would fail.
  await page.getByText('Enregistré — utilisé dès le prochain scan.').waitFor({ state: 'attached' });
  await press(page, 'Retour à la liste');
  await press(page, 'Ouvrir la marque Marque');
  await press(page, 'Supprimer cette marque');
  await press(page, 'Confirmer : le prochain scan recherchera de nouveau le site');
  await see(page, 'Supprimée — le prochain scan cherchera de nouveau le site.');
});

test('staff choose how the feed is ordered, and what happens to pictures', async () => {
  const staff = await makeStaff(place.backend);
  const page = await place.open(staff, '/ai/agents');
  await press(page, 'Déplier « Distribution du fil »');
  const likes = page.getByLabel("Pourcentage pour Mentions J'aime");
  expect(await likes.inputValue()).toBe('23.5');
  await likes.fill('50');
  // Raising one share shrinks the others in proportion. The figures fit a likes weight of 1 beside
  // 3.25 for the rest: 1 / 4.25 is 23.5 %. At 50 % likes must equal the rest, so the total is 6.5,
  // of which 1.8 for shares is 27.7 %.
  await expect.poll(() => page.getByLabel('Pourcentage pour Partages').inputValue()).toBe('27.7');
  await press(page, 'Enregistrer');
  await see(page, 'Configuration enregistrée.');
  const { rows } = await place.backend.db.query(
    'select weight_likes::float from feed_distribution_dist1_config',
  );
  // The table holds the weight and not the percentage that was typed.
  expect(rows).toEqual([{ weight_likes: 3.25 }]);
  await press(page, 'Replier « Distribution du fil »');

  await press(page, 'Déplier « Agent Mod IMAGE #1 »');
  const sensitive = page.getByRole('group', { name: 'Sensible' });
  await sensitive.getByRole('checkbox', { name: 'Masquer' }).click();
  // These boxes have no save button. Waiting for the new state keeps the next click from
  // overtaking the change before it.
  await sensitive.getByRole('checkbox', { name: 'Masquer', checked: true }).waitFor();
  await sensitive.getByRole('checkbox', { name: 'Flouter' }).click();
  await sensitive.getByRole('checkbox', { name: 'Flouter', checked: false }).waitFor();
  // A refusal shows nothing that is not stored.
  await place.backend.db.query('delete from admin_role_assignments where account_id = $1', [
    staff.id,
  ]);
  await sensitive.getByRole('checkbox', { name: 'Flouter' }).click();
  await page.getByRole('alert').first().waitFor();
  const actions = await place.backend.db.query(
    `select actions from image_moderation_signal_rules where signal = 'SENSITIVE'`,
  );
  // MASK comes from the first click and the blur is gone through the second. The third, made after
  // the role was taken away, added nothing.
  expect(actions.rows).toEqual([{ actions: ['MASK'] }]);
});
