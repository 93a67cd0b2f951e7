import { useEffect } from 'react';
import { supabase } from '#/core/client';
import { useSessionStore } from '#/core/session';

/** Renews a session that still has an address which was changed on another device: no code would come there. */
async function catchUpWithAddress() {
  const { data } = await supabase.auth.getUser();
  const known = useSessionStore.getState().session?.user;
  if (known && data.user?.id === known.id && data.user.email !== known.email) {
    await supabase.auth.refreshSession();
  }
}

/** The signed-in person, for screens that write to their address or sign them in anew. */
export function useOwnUser() {
  const user = useSessionStore((state) => state.session?.user);
  const id = user?.id;
  useEffect(() => {
    // Without a network the known address has to do.
    if (id) catchUpWithAddress().catch(() => undefined);
  }, [id]);
  return user;
}
