import type { Tx } from '../../local/db.ts';
import { type Ids, insert } from './members.ts';
import { speakAs } from './talk.ts';

const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000);

/** What moderation decided about one of the demo's people. Each notification comes with its decision. */
export async function addModeration(tx: Tx, ids: Ids): Promise<void> {
  const account_id = ids.get('aminata');
  const decide = async (target_type: string, target_id: unknown, decision: object) => {
    const { rows } = await tx.query<{ id: string }>('select (private.open_case($1, $2)).id', [
      target_type,
      target_id,
    ]);
    await tx.query(`update moderation_cases set status = 'RESOLVED' where id = $1`, [rows[0]!.id]);
    return insert(tx, 'moderation_decisions', { case_id: rows[0]!.id, account_id, ...decision });
  };

  const { rows } = await tx.query<{ id: string }>(
    `select p.id from posts p join pages on pages.id = p.author_page_id
     where owner_account_id = $1 order by p.created_at desc limit 1`,
    [ids.get('grace')],
  );
  await speakAs(tx, ids, 'aminata');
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
  await insert(tx, 'ai_appeals', {
    decision_id: suspension,
    account_id,
    argument: 'Je prévenais mes clientes que leur commande était prête, une par une.',
    status: 'RESOLVED',
    outcome: 'ACCEPTED',
    ...{ created_at: daysAgo(29.5), reviewed_at: daysAgo(29), reviewed_by: ids.get('clarisse') },
  });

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

  await tx.query(
    `update notifications n set created_at = d.created_at
     from moderation_decisions d where n.target_id = d.id::text`,
  );
}
