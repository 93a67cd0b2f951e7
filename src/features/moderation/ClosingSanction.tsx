import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { allowBlockedScreenExit } from '#/core/block-back';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { closingSanctionQuery, type Sanctioned } from './sanctions';

/** On a screen that cannot be left: until when it stands there, and the way to appeal. */
export function ClosingSanction({
  of,
  type,
  untilText,
  appealTitle,
}: {
  of: Sanctioned;
  type: 'SUSPEND' | 'DELETE';
  untilText?: (date: string) => string;
  appealTitle: string;
}) {
  const query = useQuery(closingSanctionQuery(of, type));
  const openDecision = (id: string) => {
    allowBlockedScreenExit();
    router.push({ pathname: '/(app)/(modals)/moderation/decision/[id]', params: { id } });
  };
  return (
    <Loaded query={query}>
      {(sanction) => (
        <>
          {sanction?.ends_at && untilText && (
            <Txt weight="semibold" center>
              {untilText(sanction.ends_at)}
            </Txt>
          )}
          {sanction?.decision_id && (
            <Button title={appealTitle} onPress={() => openDecision(sanction.decision_id!)} />
          )}
        </>
      )}
    </Loaded>
  );
}
