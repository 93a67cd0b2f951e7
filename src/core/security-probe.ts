import { supabase } from './client';

/** Reports an address with an unknown id. Many in a row mean that somebody is guessing ids. */
export function reportProbe(
  targetType: 'account' | 'conversation' | 'page' | 'product' | 'product_range',
  target: string,
): void {
  void supabase
    .rpc('record_security_probe', { p_target_type: targetType, p_target_ref: target })
    .then();
}
