import { z } from 'zod';
import { askAgent } from '../_shared/ai/ask.ts';
import { AiFailure } from '../_shared/ai/model.ts';
import { type Call, endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';
import { IMAGE_MODERATION_PROMPT } from './prompt.ts';

const Scan = z.object({
  signal: z.enum(['NORMAL', 'ACCEPTABLE', 'SENSITIVE', 'VIOLATION']),
  confidence: z.number().min(0).max(1),
});
type Scan = z.infer<typeof Scan>;

const SCHEMA = {
  type: 'object',
  properties: {
    signal: { type: 'string', enum: Scan.shape.signal.options },
    confidence: { type: 'number', description: 'De 0 à 1.' },
  },
  required: ['signal', 'confidence'],
};

/** The runtime ends a function after some minutes; the scheduler calls it again for the rest. */
const WORK_MS = 90_000;

/** What the agent sees on a picture; null when the picture is gone. */
async function look(call: Call, url: string): Promise<Scan | null> {
  const at = url.indexOf('/');
  const { data: file, error } = await call.service.storage
    .from(url.slice(0, at))
    .download(url.slice(at + 1));
  if (!file) {
    if (/not.?found/i.test(error.message)) return null;
    throw error;
  }
  const bytes = new Uint8Array(await file.arrayBuffer());
  const type = bytes[0] === 0x89 ? 'image/png' : 'image/jpeg';
  try {
    const { answer } = await askAgent(call, {
      agent: 'AGENT-017',
      prompt: IMAGE_MODERATION_PROMPT,
      content: [{ bytes, type }],
      answer: { name: 'image_moderation', schema: SCHEMA },
      read: (json) => Scan.safeParse(json).data ?? null,
    });
    return answer;
  } catch (failure) {
    // A provider that refuses to look has seen something: people decide.
    if (failure instanceof AiFailure && failure.reason === 'refused') {
      return { signal: 'SENSITIVE', confidence: 0 };
    }
    throw failure;
  }
}

/** Looks at the new pictures. The database hands them out to the scheduler alone. */
export const handler = endpoint(z.object({}), async (_, call) => {
  const end = Date.now() + WORK_MS;
  let seen = 0;
  while (Date.now() < end) {
    const urls: string[] = unwrap(await call.caller.rpc('take_new_pictures'));
    if (urls.length === 0) break;
    const results = await Promise.allSettled(
      urls.map(async (url) => {
        const scan = await look(call, url);
        const result = { p_url: url, p_signal: scan?.signal, p_confidence: scan?.confidence };
        unwrap(await call.caller.rpc('save_image_scan', result));
      }),
    );
    const failures = results.filter(
      ({ status }) => status === 'rejected',
    ) as PromiseRejectedResult[];
    for (const { reason } of failures) console.error('Picture not looked at:', String(reason));
    seen += results.length - failures.length;
    // Nobody answers: the queue offers them again later.
    if (failures.length === results.length) break;
  }
  return { seen };
});
