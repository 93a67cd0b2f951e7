import type { ReactNode } from 'react';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Txt } from '#/ui/Txt';

/** One thing that staff can do about an account or a Page, with how it went. */
export function Section({
  title,
  hint,
  error,
  done,
  children,
}: {
  title: string;
  hint?: string;
  error?: string | null;
  /** What was just done. */
  done?: string | null;
  children: ReactNode;
}) {
  return (
    <Card>
      <Txt heading={2} weight="bold">
        {title}
      </Txt>
      {hint && (
        <Txt size="sm" color="textSecondary">
          {hint}
        </Txt>
      )}
      <ErrorTooltip message={error} />
      <ErrorTooltip variant="hint" message={done} />
      {children}
    </Card>
  );
}
