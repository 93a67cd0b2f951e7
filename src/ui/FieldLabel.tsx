import { Txt } from './Txt';

/** The words above a field. The field itself says them to screen readers. */
export function FieldLabel({ children }: { children: string }) {
  return (
    <Txt size="sm" weight="semibold" aria-hidden>
      {children}
    </Txt>
  );
}
