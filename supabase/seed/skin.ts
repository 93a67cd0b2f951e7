/*
 * Gives two people a skin analysis and two questions to the assistant, by calling the real
 * function handlers in their name instead of inserting the results. For each person the photo is
 * stored first, then analysed; the id that comes back serves to move the analysis into the past
 * and to ask about it. The share code comes last, as it is read from the analysis made in the
 * loop.
 */
import type { Backend } from '../../local/backend.ts';
import type {
  BeautyAssistantReply,
  BeautyAssistantRequest,
} from '../../src/features/assistant/requests.ts';
import type { SkinLookupReply, SkinLookupRequest } from '../../src/features/scanner/requests.ts';
import { handler as assistant } from '../functions/beauty-assistant/handler.ts';
import { handler as skinLookup } from '../functions/skin-lookup/handler.ts';
import { callAs, storeScanPhoto } from './call.ts';
import type { Ids } from './members.ts';

/** Works at the demo: opens Christelle's analysis, and lets the assistant be asked about it. */
const SHARE_CODE = 'DEMAPEAU22';

/** Lets some people have had their skin analysed, and talk it over with the assistant. */
export async function addSkinAnalyses(backend: Backend, ids: Ids): Promise<void> {
  const { db } = backend;
  // Only 'ornella' receives a lot of questions, 10 of them for 60 days. The other person asks
  // without one.
  await db.query(
    `insert into assistant_question_lots (account_id, quality, questions, remaining, expires_at)
     values ($1, 'GO', 10, 10, now() + interval '60 days')`,
    [ids.get('ornella')],
  );
  for (const [who, daysAgo] of [
    ['ornella', 3],
    ['christelle', 6],
  ] as const) {
    const account = ids.get(who)!;
    // The photo is stored while the request is being built, because the handler takes its path and
    // not the picture.
    const { analysisId } = await callAs<SkinLookupReply>(backend, account, skinLookup, {
      zone: 'FACE',
      contentHash: '0'.repeat(64),
      storagePaths: [await storeScanPhoto(backend, account, 'skin_analysis', who)],
      pageId: null,
      quality: 'GO',
      scanPassId: null,
    } satisfies SkinLookupRequest);
    // The request has no field for a date, so the analysis is moved back afterwards, by 3 or 6
    // days.
    await db.query(
      'update skin_analyses set created_at = now() - make_interval(days => $2) where id = $1',
      [analysisId, daysAgo],
    );

    // Whatever is in `more` replaces the defaults, as it is spread last. Unless `more` names a
    // conversation, the id sent is null.
    const ask = (message: string, more: Partial<BeautyAssistantRequest> = {}) =>
      callAs<BeautyAssistantReply>(backend, account, assistant, {
        conversationId: null,
        pageId: null,
        message,
        contextKind: 'NONE',
        contextId: null,
        ...more,
      } satisfies BeautyAssistantRequest);
    await ask('Quel soin pour une peau qui brille à midi ?');
    await ask('Par quoi je commence, avec un petit budget ?', {
      contextKind: 'SKIN_ANALYSIS',
      contextId: analysisId,
    });
  }
  // The code is inserted from a select, so an account without an analysis would get no code and
  // raise no error, and one with several would yield the same code once for each.
  await db.query(
    `insert into scanner_share_codes (code, skin_analysis_id, include_photos, allow_ai_chat, expires_at)
     select $1, id, true, true, now() + interval '30 days' from skin_analyses where account_id = $2`,
    [SHARE_CODE, ids.get('christelle')],
  );
}
