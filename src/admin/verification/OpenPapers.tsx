/*
 * Draws the button, the hint and the error shared by the cards that reveal papers on request; the
 * caller owns the action and whatever it loads.
 */
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Txt } from '#/ui/Txt';
import type { Action } from '#/ui/use-action';

/** Shows somebody's papers, which is written down. */
export const OpenPapers = ({
  title,
  hint,
  open,
}: {
  title: string;
  hint: string;
  open: Action<[]>;
}) => (
  <>
    <Button
      kind="secondary"
      icon="lock-closed-outline"
      title={title}
      busy={open.busy}
      onPress={open.run}
    />
    <Txt size="sm" color="textSecondary">
      {hint}
    </Txt>
    <ErrorTooltip message={open.error} />
  </>
);
