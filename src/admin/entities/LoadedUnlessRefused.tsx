import type { ComponentProps } from 'react';
import { isRefused } from '#/core/errors';
import { Loaded } from '#/ui/Loaded';

/** `Loaded` for a card that only some of the staff may see: for the others there is none. */
export function LoadedUnlessRefused<T>(props: ComponentProps<typeof Loaded<T>>) {
  const { error } = props.query;
  if (error && isRefused(error.message)) return null;
  return <Loaded {...props} />;
}
