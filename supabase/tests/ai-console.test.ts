/*
 * Exercises the database procedures with which staff run AI agents, prompt versions, the brand
 * directory and scanner gaps. One staff member is made for the whole file and signs in through
 * `call`, while direct queries on `backend.db` prepare rows or read what the tests compare. Two
 * groups hold the SQL against the app's own TypeScript rules for brand keys and domains, so both
 * sides must change together. The file resets nothing between its tests: what one saves is there
 * for those after it.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import { brandKeyOf, parseAdminBrandDomains } from '../../src/features/scanner/reference/brands.ts';
import { makeStaff, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let staff: Person;
beforeAll(async () => {
  staff = await makeStaff(backend);
});

/**
 * The client hands an error back as a value, so a refused call would pass unnoticed. Throwing its
 * message lets tests look for the ERR code with `rejects.toThrow`.
 */
const call = async (procedure: string, args: object = {}) => {
  const { data, error } = await staff.client.rpc(procedure, args);
  if (error) throw new Error(error.message);
  return data;
};

describe('AI agents', () => {
  // Accepted as it stands, so that each refusal below comes from the one field laid over it.
  const agent = {
    p_code: 'AGENT-016',
    p_enabled: true,
    p_provider_primary: 'gemini',
    p_provider_fallback: null,
    p_model_primary: 'gemini-2.5-pro',
    p_model_fallback: null,
    p_daily_cost_cap: 5.5,
    p_timeout_ms: 20_000,
    p_max_retries: 2,
  };

  it('keep what staff configure', async () => {
    await call('admin_set_ai_agent_config', agent);
    const agents = (await call('admin_get_ai_agents')) as { code: string }[];
    // `model_go_plus` was not sent at all, and is expected to read back as null.
    expect(agents.find(({ code }) => code === 'AGENT-016')).toMatchObject({
      ...{ model_primary: 'gemini-2.5-pro', provider_fallback: null, daily_cost_cap: 5.5 },
      ...{ timeout_ms: 20_000, max_retries: 2, model_go_plus: null },
    });
  });

  // Each row breaks one rule alone. The last one names a provider for `go_plus` without the model
  // that belongs to it.
  it.each([
    ['002', { p_code: 'AGENT-999' }],
    ['003', { p_daily_cost_cap: 10_001 }],
    ['004', { p_timeout_ms: 500 }],
    ['005', { p_max_retries: 9 }],
    ['006', { p_model_primary: '../files?x=' }],
    ['007', { p_provider_go_plus: 'openai' }],
  ])('refuse with ERR-AI-ADMIN-%s %o', async (code, wrong) => {
    await expect(call('admin_set_ai_agent_config', { ...agent, ...wrong })).rejects.toThrow(
      `ERR-AI-ADMIN-${code}`,
    );
  });
});

it('nobody overwrites what they have not seen', async () => {
  // Every column but `only_row` becomes a parameter of the same name, so `weight_likes` is sent as
  // `p_weight_likes`. A new column of the table therefore needs its parameter in the procedure.
  const { rows } = await backend.db.query<{ seen: Record<string, unknown> }>(
    `select to_jsonb(c) - 'only_row' as seen from feed_distribution_dist1_config c`,
  );
  const { seen } = rows[0]!;
  // Sends the whole row each time, with the changes on top, and as `p_seen` the row as it was
  // before the first save.
  const setFeed = (changes: object) =>
    call('admin_set_feed_distribution_dist1_config', {
      ...Object.fromEntries(
        Object.entries({ ...seen, ...changes }).map(([key, value]) => [`p_${key}`, value]),
      ),
      p_seen: seen,
    });
  // Matches what is stored and goes through. From here on `seen` is out of date, which is why both
  // later saves are refused, even the one that touches another weight.
  await setFeed({ weight_likes: 2 });
  await expect(setFeed({ weight_likes: 3 })).rejects.toThrow('ERR-SETTING-005');
  // What one leaves alone is not put back either.
  await expect(setFeed({ weight_city: 3 })).rejects.toThrow('ERR-SETTING-005');

  const saveBrand = (p_domains: string[], p_seen: object) =>
    call('admin_upsert_brand_site', { p_brand_label: 'Vue', p_domains, p_seen });
  // An empty `p_seen` says that no such brand was there. It holds for the first save, not for the
  // second, and the third gets through by naming the label and domains now stored.
  await saveBrand(['vue.fr'], {});
  await expect(saveBrand(['vue.com'], {})).rejects.toThrow('ERR-SETTING-005');
  await saveBrand(['vue.com'], { brand_label: 'Vue', domains: ['vue.fr'] });
});

describe('prompts', () => {
  const p_agent_code = 'AGENT-016';
  // Newest first, which the destructuring below relies on.
  const list = async () =>
    (await call('admin_list_prompt_versions', { p_agent_code })) as {
      id: string;
      version: number;
    }[];
  const active = async () =>
    (await call('admin_get_active_prompt_version', { p_agent_code })) as { version: number }[];

  it('are used once activated, one at a time, and keep their numbers', async () => {
    // Three calls make two versions: saving the text of the latest one again adds none, otherwise
    // the list would begin with 3.
    for (const p_content of ['Un', 'Deux', 'Deux'])
      await call('admin_create_prompt_version', { p_agent_code, p_content });
    const [second, first] = await list();
    expect([second!.version, first!.version]).toEqual([2, 1]);
    // A new version is not in use until somebody activates it.
    expect(await active()).toEqual([]);
    await call('admin_activate_prompt_version', { p_id: first!.id });
    await call('admin_activate_prompt_version', { p_id: second!.id });
    expect(await active()).toMatchObject([{ version: 2 }]);
    const { rows } = await backend.db.query<{ settings: { prompt: string } }>(
      'select ai_agent_settings($1) as settings',
      [p_agent_code],
    );
    expect(rows[0]!.settings.prompt).toBe('Deux');

    // The version in use can't be deleted, so the first one has to take over before the second can
    // go.
    await expect(call('admin_delete_prompt_version', { p_id: second!.id })).rejects.toThrow(
      'ERR-AI-PROMPT-005',
    );
    await call('admin_activate_prompt_version', { p_id: first!.id });
    await call('admin_delete_prompt_version', { p_id: second!.id });
    await call('admin_create_prompt_version', { p_agent_code, p_content: 'Trois' });
    // Number 2 was deleted and is not given out again: the next version is 3.
    expect((await list()).map(({ version }) => version)).toEqual([3, 1]);
  });

  it('refuse what is empty, too long, or of nobody', async () => {
    const create = (p_content: string, code = p_agent_code) =>
      call('admin_create_prompt_version', { p_agent_code: code, p_content });
    await expect(create('')).rejects.toThrow('ERR-AI-PROMPT-003');
    await expect(create('a'.repeat(50_001))).rejects.toThrow('ERR-AI-PROMPT-003');
    await expect(create('Un', 'AGENT-999')).rejects.toThrow('ERR-AI-PROMPT-002');
    await expect(
      call('admin_activate_prompt_version', { p_id: crypto.randomUUID() }),
    ).rejects.toThrow('ERR-AI-PROMPT-004');
  });
});

describe('the brand directory', () => {
  it.each([
    'Laboratoires Éclat-Doré, Paris',
    'Cosmetics Paris',
    'L’Oréal & Cie',
    'X',
    'ÎLE D’ÉTÉ 3',
    'a'.repeat(61),
  ])('keeps %s under the app’s own key', async (label) => {
    // The expected key is worked out by the app's own function, so this checks that both agree and
    // not what the key looks like.
    const { rows } = await backend.db.query<{ key: string | null }>(
      'select private.brand_key_of($1) as key',
      [label],
    );
    expect(rows[0]!.key).toBe(brandKeyOf(label));
  });

  it.each([
    ...['marque.fr', 'shop.marque.co.uk', 'a-b.com', '10.0.0.1', 'localhost', 'x.local', 'marque'],
    ...['db.internal', 'marque.c', '-a.com', 'marque.fr:8080', 'marque.fr/x', 'é.fr'],
  ])('judges %s as the app does', async (host) => {
    const { rows } = await backend.db.query<{ ok: boolean }>(
      'select private.is_public_host($1) as ok',
      [host],
    );
    // The app accepts a host when its parser gives it back unchanged. One that it drops or
    // rewrites counts as refused, and SQL must refuse it too.
    expect(rows[0]!.ok).toBe(parseAdminBrandDomains(host).domains[0] === host);
  });

  it('replaces a brand’s sites, and finds a brand by its exact site first', async () => {
    const save = (p_brand_label: string, p_domains: string[]) =>
      call('admin_upsert_brand_site', { p_brand_label, p_domains });
    // "Éclat" and "Laboratoire Eclat" share the key `eclat`, so the third save replaces the first
    // and `eclat.com` is gone. "Bel Éclat" is found as well because `bel-eclat.fr` contains the
    // search, but comes after the exact site.
    await save('Éclat', ['eclat.fr', 'eclat.com']);
    await save('Bel Éclat', ['bel-eclat.fr']);
    await save('Laboratoire Eclat', ['eclat.fr']);
    const found = await call('admin_list_brand_sites', { p_search: 'eclat.fr' });
    expect(found).toMatchObject([
      { brand_key: 'eclat', brand_label: 'Laboratoire Eclat', extra_domains: [], total_count: 2 },
      { brand_key: 'beleclat' },
    ]);
    await expect(save('Éclat', [])).rejects.toThrow('ERR-BRAND-DIR-005');
    await expect(save('Éclat', ['127.0.0.1'])).rejects.toThrow('ERR-BRAND-DIR-006');
    await expect(save('<Éclat>', ['eclat.fr'])).rejects.toThrow('ERR-BRAND-DIR-004');
    await call('admin_delete_brand_site', { p_brand_key: 'eclat' });
    await expect(call('admin_delete_brand_site', { p_brand_key: 'eclat' })).rejects.toThrow(
      'ERR-BRAND-DIR-007',
    );
  });

  it('keeps handled gaps apart', async () => {
    await backend.db.query(
      `select record_brand_lookup('inconnue', null, 'Inconnue', null, 'BRAND_NOT_FOUND')`,
    );
    const gaps = async (p_status: string) =>
      (await call('admin_list_scanner_gaps', { p_status, p_search: 'INCONNUE' })) as {
        id: string;
      }[];
    // Recorded in small letters and searched in capitals: the search doesn't mind case.
    const [gap] = await gaps('OPEN');
    await call('admin_set_scanner_gap_status', { p_id: gap!.id, p_status: 'RESOLVED' });
    expect([await gaps('OPEN'), await gaps('RESOLVED')]).toMatchObject([[], [{ id: gap!.id }]]);
  });
});
