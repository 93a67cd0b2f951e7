import { supabase } from './client';

/** Tells of an address that leads to nothing: many of them in a row are somebody trying ids. */
export function reportProbe(
  targetType: 'account' | 'conversation' | 'page' | 'product' | 'product_range',
  target: string,
): void {
  void supabase
    .rpc('record_security_probe', { p_target_type: targetType, p_target_ref: target })
    .then();
}
