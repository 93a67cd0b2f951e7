import { z } from 'zod';
import { StorageError } from './errors.ts';
import { Transform } from './render.ts';

const paths = z.array(z.string()).min(1);
const expiresIn = z.int().min(1);

export const SignOne = z.object({ expiresIn, transform: Transform.optional() });
export const SignMany = z.object({ expiresIn, paths });
export const Remove = z.object({ prefixes: paths });
export const List = z.object({
  prefix: z.string(),
  limit: z.int().min(1).default(100),
  offset: z.int().min(0).default(0),
  search: z.string().default(''),
  sortBy: z
    .object({
      column: z.enum(['name', 'updated_at', 'created_at', 'last_accessed_at']).default('name'),
      order: z.enum(['asc', 'desc']).default('asc'),
    })
    .prefault({}),
});

/** The request's JSON body, which must have the given shape. */
export async function readBody<Body>(request: Request, shape: z.ZodType<Body>): Promise<Body> {
  const { data, error } = shape.safeParse(await request.json().catch(() => undefined));
  if (data !== undefined) return data;
  const [issue] = error!.issues;
  const place = ['body', ...issue!.path].join('/');
  throw new StorageError(400, 'invalid_request', `${place}: ${issue!.message}`);
}
