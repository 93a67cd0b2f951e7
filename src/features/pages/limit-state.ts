import { z } from 'zod';

/** How much of something a Page's plan allows. */
export const limitStateSchema = z.object({
  used: z.number(),
  limit: z.number(),
  unlimited: z.boolean(),
  can_upgrade: z.boolean(),
});
export type LimitState = z.infer<typeof limitStateSchema>;

export const isLimitReached = ({ unlimited, used, limit }: LimitState) =>
  !unlimited && used >= limit;
