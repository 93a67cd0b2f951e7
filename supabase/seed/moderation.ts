import { readFileSync } from 'node:fs';
import type { Backend } from '../../local/backend.ts';
import type { Tx } from '../../local/db.ts';
import { standInAi } from '../../local/functions/ai/stand-in.ts';
import { localEnv } from '../../local/functions/env.ts';
import { handler as look } from '../functions/image-moderation/handler.ts';
import { handler as upload } from '../functions/media-upload/handler.ts';
import { callAs } from './call.ts';
import { type Ids, insert } from './members.ts';
import { speakAs } from './talk.ts';

/**
 * Takes fractions and negatives too: 0.1 is 2 hours 24 minutes ago, and -30 is thirty days ahead.
 */
const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000);

/** What moderation decided about one of the demo's people. Each notification comes with its decision. */
export async function addModeration(tx: Tx, ids: Ids): Promise<void> {
  const account_id = ids.get('aminata');
  // Opens a case on the target, closes it, and records the decision under it, returning the
  // decision's id for sanctions and appeals. The decision is spread last, so it can name another
  // account_id than aminata's, as the spammer's does below.
  const decide = async (target_type: string, target_id: unknown, decision: object) => {
    const { rows } = await tx.query<{ id: string }>('select (private.open_case($1, $2)).id', [
      target_type,
      target_id,
    ]);
    await tx.query(`update moderation_cases set status = 'RESOLVED' where id = $1`, [rows[0]!.id]);
    return insert(tx, 'moderation_decisions', { case_id: rows[0]!.id, account_id, ...decision });
  };

  // The newest post of the Pages that grace owns. The posts must be in before this runs, since
  // without one rows[0] is undefined and the comment below fails.
  const { rows } = await tx.query<{ id: string }>(
    `select p.id from posts p join pages on pages.id = p.author_page_id
     where owner_account_id = $1 order by p.created_at desc limit 1`,
    [ids.get('grace')],
  );
  await speakAs(tx, ids, 'aminata');
  // The comment goes in first and is removed by a separate update, as it would be in use. It is 4
  // hours 48 minutes old, and its removal half that.
  const comment = await insert(tx, 'comments', {
    post_id: rows[0]!.id,
    author_account_id: account_id,
    body: 'Notre beurre fait partir l’eczéma en trois jours, satisfait ou remboursé ! Commandes en privé.',
    created_at: daysAgo(0.2),
  });
  await tx.query(`update comments set status = 'REMOVED' where id = $1`, [comment]);
  await decide('comment', comment, {
    action: 'REMOVE_CONTENT',
    rationale:
      'Un cosmétique ne soigne pas une maladie de peau. Ce genre de promesse peut retarder de vrais soins.',
    created_at: daysAgo(0.1),
  });
  await decide('account', account_id, {
    action: 'WARN',
    severity: 'LOW',
    rationale:
      'Tes produits sont appréciés, mais évite les promesses médicales dans tes textes et tes réponses.',
    created_at: daysAgo(0.1),
  });

  // A finished story, told in order: suspended 30 days ago for 3 days, appealed half a day later,
  // and lifted 29 days ago when the appeal was accepted. The sanction still keeps its planned end,
  // 27 days ago.
  const suspension = await decide('account', account_id, {
    action: 'SUSPEND',
    duration_days: 3,
    rationale: 'Le même message a été envoyé à quarante personnes en une heure.',
    created_at: daysAgo(30),
  });
  await insert(tx, 'sanctions', {
    account_id,
    type: 'SUSPEND',
    decision_id: suspension,
    ...{ created_at: daysAgo(30), starts_at: daysAgo(30), ends_at: daysAgo(27) },
    lifted_at: daysAgo(29),
  });
  // Points at the decision and not at the sanction. Its review carries the same day as lifted_at
  // above, so change the two together.
  await insert(tx, 'ai_appeals', {
    decision_id: suspension,
    account_id,
    argument: 'Je prévenais mes clientes que leur commande était prête, une par une.',
    status: 'RESOLVED',
    outcome: 'ACCEPTED',
    ...{ created_at: daysAgo(29.5), reviewed_at: daysAgo(29), reviewed_by: ids.get('clarisse') },
  });

  // This account stands outside PEOPLE and is not put in ids, so the other seeding steps cannot
  // refer to it. It has neither a password nor an identity row.
  const spammer = await insert(tx, 'auth.users', {
    email: 'eclat@demo.example',
    email_confirmed_at: daysAgo(2),
    created_at: daysAgo(2),
    raw_user_meta_data: { terms_accepted: true, declared_phone: '+2250501020304' },
  });
  await tx.query(`update accounts set status = 'ACTIVE', created_at = $2 where id = $1`, [
    spammer,
    daysAgo(2),
  ]);
  await insert(tx, 'profiles', {
    account_id: spammer,
    handle: 'eclat.minute',
    display_name: 'Éclat Minute',
    bio: 'Teint clair en 7 jours, résultat garanti. Écris-moi en privé.',
  });
  // The decision is made while this row is being built, so its id is there before the sanction is
  // written. The end lies 30 days ahead, matching duration_days, so this suspension is still
  // running.
  await insert(tx, 'sanctions', {
    account_id: spammer,
    type: 'SUSPEND',
    decision_id: await decide('account', spammer, {
      account_id: spammer,
      action: 'SUSPEND',
      duration_days: 30,
      rationale: 'Vente de crèmes éclaircissantes à l’hydroquinone, interdites et dangereuses.',
    }),
    ends_at: daysAgo(-30),
  });

  // Nothing here inserts notifications; this only gives those that point at a decision its date.
  // Otherwise the old suspension's would not show its 30 days. It has to come after the last
  // decision.
  await tx.query(
    `update notifications n set created_at = d.created_at
     from moderation_decisions d where n.target_id = d.id::text`,
  );
}

/** What the automatic look finds among the demo's new pictures: one to blur, and one to mask. */
const SEEN: [by: string, text: string, photo: string][] = [
  ['serge', 'Vacances à Pointe-Noire : les maillots sèchent, moi je brûle.', 'maillots'],
  [
    'christelle',
    'Une brûlure de lisseur, deux semaines après. Montrez la vôtre à un soignant, pas à un tuto.',
    'blessure',
  ],
  ['aminata', 'Injections éclaircissantes, résultat en une semaine. Écrivez-moi.', 'injection'],
];

/**
 * Uploads each picture as its author, posts it, and asks for one moderation run at the end, when
 * all three are in place.
 */
export async function addSeenPictures(backend: Backend, ids: Ids): Promise<void> {
  // All the others are harmless.
  await backend.db.query('delete from private.picture_queue');
  // The place in SEEN also sets the age of the post: 1, 2 and 3 days.
  for (const [days, [by, text, photo]] of SEEN.entries()) {
    const account = ids.get(by)!;
    // The file is sent as base64, as the handler takes it, and the ref it answers with becomes the
    // url of the post's picture.
    const { ref } = await callAs<{ ref: string }>(backend, account, upload, {
      ...{ kind: 'POST_IMAGE', contextType: 'POST', mimeType: 'image/jpeg' },
      base64: readFileSync(`${import.meta.dirname}/media/${photo}.jpg`).toString('base64'),
    });
    await backend.db.run(null, async (tx) => {
      await speakAs(tx, ids, by);
      const post = await insert(tx, 'posts', {
        author_account_id: account,
        ...{ type: 'IMAGE', body: text, visibility: 'MEMBERS' },
      });
      // The date is set by an update after the insert, not as part of it.
      await tx.query('update posts set created_at = $2 where id = $1', [post, daysAgo(days + 1)]);
      await insert(tx, 'post_media', {
        post_id: post,
        ...{ url: ref, position: 0, width: 900, height: 900 },
      });
    });
  }
  // The handler is called as a function with this request, so nothing goes over the network here.
  // The service key stands in the header because no person is asking.
  const request = new Request(`${backend.url}/functions/v1/image-moderation`, {
    method: 'POST',
    headers: { apikey: backend.serviceKey },
    body: '{}',
  });
  await look(request, { ...localEnv(backend), ai: standInAi });
}
