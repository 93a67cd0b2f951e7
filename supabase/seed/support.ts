/*
 * Sends the demo support tickets through the database function `submit_support_ticket`, then gives
 * them the state and age they should show. For each ticket the photos are stored first, and the
 * rest runs on one `tx`: speak as the author, submit, and redate the ticket with its
 * notifications.
 */
import type { Backend } from '../../local/backend.ts';
import { storePrivatePhoto } from './call.ts';
import type { Ids } from './members.ts';
import { speakAs } from './talk.ts';

interface DemoTicket {
  by: string;
  title: string;
  text: string;
  /**
   * Stored as null when left out.
   */
  topic?: string;
  photos?: string[];
  /**
   * A ticket without a status is OPEN.
   */
  status?: 'IN_PROGRESS' | 'RESOLVED';
  hoursAgo: number;
}

const TICKETS: DemoTicket[] = [
  {
    by: 'aminata',
    title: 'Ma formule Pro n’est pas activée',
    text: 'J’ai payé par Mobile Money à 9 h pour ma Page, et elle est toujours en formule gratuite. J’ai bien reçu le SMS de confirmation de l’opérateur.',
    topic: 'premium_not_activated',
    status: 'RESOLVED',
    hoursAgo: 140,
  },
  {
    by: 'ornella',
    title: 'Colis reçu ouvert',
    text: 'Le colis était déjà ouvert à la livraison et il manque un savon. La boutique a lu mes messages mais ne répond plus depuis trois jours.',
    topic: 'order_not_received',
    photos: ['colis', 'savon-noir'],
    status: 'IN_PROGRESS',
    hoursAgo: 27,
  },
  {
    by: 'christelle',
    title: 'Plus de notifications depuis la mise à jour',
    text: 'Les messages de mes clientes arrivent bien dans l’app, mais mon téléphone ne sonne plus. J’ai déjà vérifié les réglages.',
    topic: 'notifications_not_arriving',
    hoursAgo: 5,
  },
  {
    by: 'junior',
    title: 'Comment corriger mon année de naissance ?',
    text: 'Je me suis trompé en créant mon compte et je ne trouve pas où la changer.',
    hoursAgo: 2,
  },
];

/** What some people wrote to the support, the oldest first. */
export async function addTickets(backend: Backend, ids: Ids): Promise<void> {
  for (const { by, title, text, topic, photos = [], status = 'OPEN', hoursAgo } of TICKETS) {
    const paths: string[] = [];
    // One at a time, so that the paths keep the order of the photos. They must exist before the
    // ticket, which takes them as an argument.
    for (const photo of photos) {
      paths.push(await storePrivatePhoto(backend, 'support-media', ids.get(by)!, photo));
    }
    // `speakAs` sets the speaker for the current transaction only, so speaking and submitting have
    // to share this `tx`.
    await backend.db.run(null, async (tx) => {
      await speakAs(tx, ids, by);
      const { rows } = await tx.query<{ id: string }>(
        'select submit_support_ticket($1, $2, $3, $4) as id',
        [title, text, paths, topic ?? null],
      );
      // The first two parameters of both updates below: the ticket's id and its time. With
      // `hoursAgo` 27, that is 27 hours before now.
      const sent = [rows[0]!.id, new Date(Date.now() - hoursAgo * 3_600_000)];
      // The function is given neither status nor time, so both are set once the ticket exists.
      await tx.query('update support_tickets set status = $3, created_at = $2 where id = $1', [
        ...sent,
        status,
      ]);
      // Notifications about the ticket take its time too; otherwise they would look newer than the
      // ticket itself.
      await tx.query('update notifications set created_at = $2 where target_id = $1', sent);
    });
  }
}
