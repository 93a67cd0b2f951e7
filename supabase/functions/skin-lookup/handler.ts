/*
 * Has an AI agent describe the photos of one scan and saves the result through a database
 * function. The request is checked first, then the work happens in the callback given to runScan,
 * which receives the run's id and its photos. The model's answer has to pass readReport before it
 * reaches the saving step. An answer saying that the photos don't suffice is stored as well, under
 * its own decision.
 */
import { z } from 'zod';
import { SCAN_QUALITIES, type SkinLookupRequest } from '../../../src/features/scanner/requests.ts';
import { skinAnalysisFixedRules } from '../../../src/features/skin/fixed-rules.ts';
import { askAgent } from '../_shared/ai/ask.ts';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';
import { labelled, runScan, storable } from '../_shared/scan-run.ts';
import {
  isCompleteSkinReport,
  parseSkinAnalysisOutput,
  SKIN_ANALYSIS_JSON_SCHEMA,
  SKIN_ANALYSIS_SCHEMA_NAME,
} from './analysis-output.ts';
import { SKIN_ANALYSIS_PROMPT } from './analysis-prompt.ts';

const Request: z.ZodType<SkinLookupRequest> = z.object({
  zone: z.enum(['FACE', 'BODY']),
  contentHash: z.string().regex(/^[0-9a-f]{64}$/),
  storagePaths: z.array(z.string().max(300)).min(1).max(20),
  pageId: z.uuid().nullable(),
  quality: z.enum(SCAN_QUALITIES),
  scanPassId: z.uuid().nullable(),
  credits: z.int().optional(),
});

/**
 * Two minutes, counted from the moment the callback asks the agent, so the time spent before that
 * isn't deducted.
 */
const ANALYSIS_MS = 120_000;

/** A report that lacks something that was paid for is none, and the model is asked again. */
function readReport(answer: unknown) {
  const report = parseSkinAnalysisOutput(answer);
  // Completeness is asked of sufficient reports alone: one that calls the photos insufficient
  // passes with gaps.
  return report && (!report.sufficientForAnalysis || isCompleteSkinReport(report)) ? report : null;
}

/** Describes somebody's skin from photos, and stores the report. */
export const handler = endpoint(Request, async (request, call) => {
  const analysisId = await runScan(call, 'SKIN_ANALYSIS', request, async (runId, photos) => {
    const { answer: report } = await askAgent(call, {
      agent: 'AGENT-014',
      quality: request.quality,
      prompt: SKIN_ANALYSIS_PROMPT,
      content: [...labelled(photos), skinAnalysisFixedRules(photos.length)],
      answer: { name: SKIN_ANALYSIS_SCHEMA_NAME, schema: SKIN_ANALYSIS_JSON_SCHEMA },
      read: readReport,
      deadline: Date.now() + ANALYSIS_MS,
    });
    const sent = photos.length;
    // The model may list more photos than it was given, so the count is capped: 5 listed of 3 sent
    // gives 3.
    const described = Math.min(report.photoInventory.length, sent);
    const analysis = {
      zone: request.zone,
      decision: report.sufficientForAnalysis ? 'ANALYZED' : 'INSUFFICIENT',
      confidence: report.confidence,
      report: { ...report, photoCoverage: { sent, described } },
      content_hash: request.contentHash,
    };
    return unwrap(
      await call.service.rpc('save_skin_analysis', {
        p_run_id: runId,
        p_analysis: storable(analysis),
        // Before each run the app says that an inconclusive one counts, too.
        p_charged: true,
      }),
    ) as string;
  });
  return { analysisId };
});
