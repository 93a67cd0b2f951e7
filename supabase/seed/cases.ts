/*
 * Seeds the moderation queue with reports, a hidden picture, contested decisions and a deleted
 * account. The outsiders come first, because later steps look up their ids in the shared map.
 * Posts and reports are written under the identity that speakAs sets, decisions under staff
 * claims, so the order of these switches matters. Cases about reported targets aren't inserted
 * here: the code updates them and counts on their being there once a report is stored.
 */
import type { Tx } from '../../local/db.ts';
import { type Ids, insert } from './members.ts';
import { PAGES } from './pages.ts';
import type { Pictures } from './pictures.ts';
import { speakAs } from './talk.ts';

// What staff find waiting: people who came to cheat, what members reported, and who contests a decision.

const OUTSIDERS = [
  { key: 'teint', name: 'Teint de Reine', handle: 'teintdereine', phone: '+242061110021' },
  { key: 'credit', name: 'Crédit Beauté', handle: 'credit.beaute', phone: '+242061110022' },
  { key: 'promo', name: 'Kévin Promo', handle: 'kevin.promo', phone: '+242061110023' },
  { key: 'faux', name: 'Dedevav Cadeaux', handle: 'dedevav.cadeaux', phone: '+242061110024' },
];

/**
 * Adds the new ids to the caller's map, where the reports and decisions find them by key.
 */
async function addOutsiders(tx: Tx, ids: Ids): Promise<void> {
  for (const { key, name, handle, phone } of OUTSIDERS) {
    // No accounts row is inserted here: the update and the profile below count on one with the
    // same id being there after this insert.
    const id = await insert(tx, 'auth.users', {
      email: `${key}@demo.example`,
      email_confirmed_at: new Date(),
      raw_user_meta_data: { terms_accepted: true, declared_phone: phone },
    });
    ids.set(key, id);
    await tx.query(`update accounts set status = 'ACTIVE' where id = $1`, [id]);
    await insert(tx, 'profiles', { account_id: id, handle, display_name: name });
  }
}

type Report = [by: string, reason: string, hoursAgo: number];

/**
 * Leaves the last reporter as the speaker, so a caller that writes something afterwards has to
 * call speakAs again.
 */
async function report(tx: Tx, ids: Ids, type: string, target: string, reports: Report[]) {
  for (const [by, reason_code, hoursAgo] of reports) {
    // The identity has to change for each report, as each comes from somebody else.
    await speakAs(tx, ids, by);
    await insert(tx, 'reports', {
      reporter_account_id: ids.get(by),
      target_type: type,
      target_id: target,
      reason_code,
      created_at: new Date(Date.now() - hoursAgo * 3_600_000),
    });
  }
  // Dates the case back to its oldest report: with reports from 30, 22 and 5 hours ago, it has
  // waited for 30 hours. The match is by target_id alone, whatever the target's type.
  await tx.query(
    `update moderation_cases c
     set created_at = (select min(created_at) from reports r where r.target_id = c.target_id)
     where target_id = $1`,
    [target],
  );
}

/**
 * Needs members, Pages, products and reviews to be seeded already. The exclamation marks below
 * only satisfy the compiler and check nothing at run time.
 */
export async function addCases(tx: Tx, ids: Ids, products: Ids, pictures: Pictures): Promise<void> {
  await addOutsiders(tx, ids);
  const write = async (by: string, body: string) => {
    await speakAs(tx, ids, by);
    const id = await insert(tx, 'posts', {
      author_account_id: ids.get(by),
      type: 'TEXT',
      body,
      visibility: 'MEMBERS',
    });
    // Moved back by 9 days, so that the post is older than the first report on it.
    await tx.query(`update posts set created_at = now() - interval '9 days' where id = $1`, [id]);
    return id;
  };
  const cream = await write(
    'teint',
    'Deux tons plus claire en une semaine ! Notre crème vient de la clinique, sans étiquette pour éviter la taxe. Écris-moi en privé.',
  );
  await report(tx, ids, 'post', cream, [
    ['fatou', 'DANGEROUS_PRODUCT', 30],
    ['mireille', 'DANGEROUS_PRODUCT', 22],
    ['ornella', 'SPAM', 5],
  ]);
  await report(tx, ids, 'account', ids.get('credit')!, [
    ['patrick', 'SCAM', 18],
    ['odile', 'SCAM', 3],
  ]);
  // The reports just filed were made as other members, so the identity has to be switched before
  // this comment.
  await speakAs(tx, ids, 'credit');
  const comment = await insert(tx, 'comments', {
    post_id: cream,
    author_account_id: ids.get('credit'),
    body: 'Tu es trop foncée pour donner ton avis, laisse parler les autres.',
  });
  await report(tx, ids, 'comment', comment, [['christelle', 'HARASSMENT', 2]]);
  // The first product in the order of the map, whichever that is.
  await report(tx, ids, 'product', [...products.values()][0]!, [['junior', 'OTHER', 50]]);
  await report(tx, ids, 'page', ids.get('page:sikamakeup')!, [['serge', 'IMPERSONATION', 70]]);
  // The lowest rating among reviews with an author and a text; the id settles ties.
  const { rows: reviews } = await tx.query<{ id: string }>(
    `select id from reviews where account_id is not null and body is not null order by rating, id limit 1`,
  );
  await report(tx, ids, 'review', reviews[0]!.id, [['estelle', 'SPAM', 9]]);
  await addHiddenPicture(tx, ids, pictures);
  await addAppeals(tx, ids, pictures);
}

/** A picture that was blurred by mistake. */
async function addHiddenPicture(tx: Tx, ids: Ids, pictures: Pictures): Promise<void> {
  const { url } = pictures('post-media', 'aloe');
  // Chosen here and not by the database, because the case is inserted before the scan and already
  // points to it.
  const scan = crypto.randomUUID();
  // Who sent it is known of pictures that came in through the app.
  await insert(tx, 'moderation_cases', {
    target_type: 'image_scan',
    target_id: scan,
    account_id: ids.get('mireille'),
  });
  await insert(tx, 'image_moderation_scans', {
    ...{ id: scan, url, signal: 'SENSITIVE', confidence: 0.64 },
  });
  // Comes last, when the case and the scan of this url are stored. The braces are a Postgres array
  // with a single entry.
  await tx.query(`select private.moderate_picture($1, '{BLUR}')`, [url]);
}

/** One contested decision that waits and one that stands, and an account that was deleted. */
async function addAppeals(tx: Tx, ids: Ids, pictures: Pictures): Promise<void> {
  // The level aal2 marks a session that was confirmed with a second factor.
  const staff = { sub: ids.get('clarisse'), aal: 'aal2' };
  const decide = async (about: string, action: string, rationale: string, more = {}) => {
    // Set again on each call, since somebody else may have spoken before. The final true limits
    // the claims to the current transaction.
    await tx.query(`select set_config('request.jwt.claims', $1, true)`, [JSON.stringify(staff)]);
    const { days = null, severity = null } = more as { days?: number; severity?: string };
    // What a decision doesn't need goes in as null: the suspension has 7 days and no severity, the
    // warning a severity and no days.
    await tx.query(`select admin_apply_decision('account', $1, $2, $3, $4, $5)`, [
      ...[ids.get(about), action, rationale, days, severity],
    ]);
    // Finds the decision again by account and action, so the same action must not be taken twice
    // against one account here.
    const { rows } = await tx.query<{ id: string }>(
      `select id from moderation_decisions where account_id = $1 and action = $2`,
      [ids.get(about), action],
    );
    return rows[0]!.id;
  };
  const suspension = await decide(
    'promo',
    'SUSPEND',
    'Le même code promo publié sous douze publications, malgré deux demandes des autrices.',
    { days: 7 },
  );
  await insert(tx, 'ai_appeals', {
    decision_id: suspension,
    account_id: ids.get('promo'),
    argument:
      'Je ne savais pas que c’était interdit sous les publications des autres. J’ai tout effacé et je m’excuse.',
  });
  const warning = await decide('credit', 'WARN', 'Demandes d’argent en message privé.', {
    severity: 'MEDIUM',
  });
  const rejected = await insert(tx, 'ai_appeals', {
    decision_id: warning,
    account_id: ids.get('credit'),
    argument: 'Ce sont des prêts entre amis, pas de la publicité.',
  });
  // Runs under the staff claims that the last decide call has set.
  await tx.query(`select admin_resolve_appeal($1, 'REJECTED')`, [rejected]);
  // The warning was the answer to other reports: these still wait.
  await tx.query(
    `update moderation_cases set status = 'OPEN' where target_type = 'account' and target_id = $1`,
    [ids.get('credit')],
  );
  // Borrows the avatar and cover of the first demo Page, which makes it an imitation. It is
  // created before its owner's account is deleted below.
  const page = await insert(tx, 'pages', {
    owner_account_id: ids.get('faux'),
    name: 'Dedevav Cadeaux Officiel',
    handle: 'dedevavcadeaux',
    category: 'MEDIA',
    avatar_url: pictures('profile-media', PAGES[0]!.avatar).url,
    cover_url: pictures('profile-media', PAGES[0]!.cover).url,
  });
  await insert(tx, 'page_members', {
    page_id: page,
    account_id: ids.get('faux'),
    role: 'OWNER',
    accepted_at: new Date(),
  });
  await decide(
    'faux',
    'DELETE',
    'Se fait passer pour l’équipe et demande des codes de connexion aux membres.',
  );
  await tx.query(`update auth.users set last_sign_in_at = now() where id = $1`, [ids.get('faux')]);
}
