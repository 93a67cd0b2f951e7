/*
 * Seeds the demo's chats so that they look as if they had been written over time. Each
 * conversation is opened by its first participant, then its lines are inserted in order, each
 * under its author's identity. The rows are dated back afterwards, and read marks, notifications
 * and receipts are brought in line with whether the last message still waits. Members, Pages,
 * products and pictures have to be there before.
 */
import type { Tx } from '../../local/db.ts';
import { type Ids, insert } from './members.ts';
import type { Pictures } from './pictures.ts';
import { columnsOf, speakAs } from './talk.ts';

/** Who writes, how many minutes after the one before, and what: a photo's name, or a text. */
type Line = [by: string, after: number, text: string | { photo: string }, about?: string];

/**
 * The first of the two opens the conversation and has to be a person; a Page can only stand
 * second, under a key that begins with "page:".
 */
interface DemoConversation {
  /** Two people, or a person and the Page that they write to. */
  between: [string, string];
  /** When the last message was sent, in minutes before now. */
  ago: number;
  /**
   * Oldest first, and at least one, since the author of the last line decides whose read mark is
   * moved back.
   */
  lines: Line[];
  /** Waits to be read by the one who did not write last. */
  unread?: boolean;
}

/**
 * Ordered by hand; the times come from ago and the gaps between lines, not from the position in
 * this list.
 */
const CONVERSATIONS: DemoConversation[] = [
  {
    between: ['ornella', 'page:tressesodile'],
    ago: 12,
    unread: true,
    lines: [
      ['ornella', 0, 'Bonjour maman Odile ! Il te reste une place samedi pour des vanilles ?'],
      ['page:tressesodile', 25, 'Bonjour ma fille. Samedi à 9 h, oui. Mi-dos ou plus long ?'],
      ['ornella', 4, 'Mi-dos, comme sur cette photo.'],
      ['ornella', 1, { photo: 'tresses' }],
      [
        'page:tressesodile',
        8,
        'C’est joli. Compte quatre heures, et viens les cheveux lavés et démêlés.',
      ],
      ['page:tressesodile', 1, 'Je te garde la place.'],
    ],
  },
  {
    between: ['christelle', 'ornella'],
    ago: 47,
    unread: true,
    lines: [
      ['christelle', 0, 'Tu as fini par essayer le sérum dont on parlait ?'],
      ['ornella', 60, 'Oui, trois semaines. Mes taches s’estompent, mais doucement.'],
      [
        'christelle',
        3,
        'Doucement, c’est bon signe. Ce qui éclaircit en cinq jours, je m’en méfie.',
      ],
      ['ornella', 2, 'Infirmière un jour, infirmière toujours 😄'],
      ['christelle', 220, 'Et la crème solaire, tu la mets tous les matins ?'],
    ],
  },
  {
    between: ['ornella', 'page:lacasekarite'],
    ago: 60 * 26,
    lines: [
      ['ornella', 0, 'Bonjour, le pot de 250 g est-il livrable à Brazzaville ?', 'karite'],
      [
        'page:lacasekarite',
        90,
        'Bonjour Ornella. Oui, par le bus de Pointe-Noire, en quatre jours environ.',
      ],
      ['ornella', 12, 'Parfait, je commande ce soir. Merci !'],
    ],
  },
  {
    between: ['junior', 'ornella'],
    ago: 60 * 75,
    lines: [
      ['junior', 0, 'Ton post sur l’afro du matin 👏🏾 ma sœur l’a mis en fond d’écran.'],
      ['ornella', 30, 'Arrête, je vais rougir.'],
    ],
  },
  {
    between: ['aminata', 'aicha'],
    ago: 60 * 5,
    unread: true,
    lines: [
      ['aicha', 0, 'Aminata, je peux citer ton karité dans ma prochaine vidéo ?'],
      [
        'aminata',
        40,
        'Avec plaisir. Dis bien qu’il n’est pas blanchi, c’est ce qu’on me demande le plus.',
      ],
      ['aicha', 15, 'Promis. Tu m’envoies un petit pot ?'],
    ],
  },
];

/**
 * Returns the id of the conversation between the two, opened as the first of them.
 */
async function openConversation(tx: Tx, ids: Ids, [one, other]: [string, string]): Promise<string> {
  await speakAs(tx, ids, one);
  const isPage = other.startsWith('page:');
  // The two functions answer differently: the one for Pages gives the id itself, the other an
  // object from which the id is taken as text.
  const { rows } = await tx.query<{ id: string }>(
    isPage
      ? 'select start_page_conversation($1) as id'
      : `select start_direct_conversation($1) ->> 'id' as id`,
    [ids.get(other)],
  );
  return rows[0]!.id;
}

/** What people write to each other. */
export async function addConversations(
  tx: Tx,
  ids: Ids,
  products: Ids,
  pictures: Pictures,
): Promise<void> {
  for (const { between, ago, lines, unread } of CONVERSATIONS) {
    const conversation = await openConversation(tx, ids, between);
    // Counts back from the last message. In the first conversation the gaps add up to 39 and ago
    // is 12, so the lines fall 51, 26, 22, 21, 13 and 12 minutes before now.
    const lasted = lines.reduce((sum, [, after]) => sum + after, 0);
    let minutesAgo = ago + lasted;
    for (const [by, after, said, about] of lines) {
      minutesAgo -= after;
      // The author changes from line to line, so the identity is switched before every insert.
      await speakAs(tx, ids, by);
      const isText = typeof said === 'string';
      const id = await insert(tx, 'messages', {
        ...columnsOf(by, ids, 'sender_account_id', 'sender_page_id'),
        conversation_id: conversation,
        type: isText ? 'TEXT' : 'IMAGE',
        body: isText ? said : null,
        attachment_url: isText ? null : pictures('post-media', said.photo).url,
        source_product_id: about ? products.get(about) : null,
      });
      // The database's own now() is the base here and below, so the last line and last_message_at
      // agree to the minute.
      await tx.query(
        `update messages set created_at = now() - $2 * interval '1 minute' where id = $1`,
        [id, minutesAgo],
      );
    }
    // In an unread conversation, members whose account isn't the last author's get a read mark one
    // hour before the last message. For Ornella and Christelle that is 107 minutes ago, and the
    // line before the last was sent 267 minutes ago, so just one is unread. The comparison counts
    // a null account_id as different, too.
    await tx.query(
      `with latest as (
         update conversations set last_message_at = now() - $2 * interval '1 minute' where id = $1
         returning last_message_at as at)
       update conversation_members set last_read_at = case
         when $3 and account_id is distinct from $4 then latest.at - interval '1 hour' else latest.at end
       from latest where conversation_id = $1`,
      [conversation, ago, unread ?? false, ids.get(lines.at(-1)![0])],
    );
    // Notifications take the time of the last message, and stay unread as long as it does.
    await tx.query(
      `update notifications set created_at = now() - $2 * interval '1 minute', read_at = $3
       where target_type = 'conversation' and target_id = $1`,
      [conversation, ago, unread ? null : new Date()],
    );
    // Receipts of a conversation that still waits are left as the inserts made them.
    if (!unread) {
      await tx.query(
        `update message_receipts set delivered_at = now(), read_at = now()
         where message_id in (select id from messages where conversation_id = $1)`,
        [conversation],
      );
    }
  }
  const estelle = ids.get('estelle');
  // A request alone, without a conversation or a message beside it.
  await insert(tx, 'message_requests', {
    from_account_id: estelle,
    to_account_id: ids.get('ornella'),
  });
}
