import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Notice } from '#/ui/Notice';
import { useAction } from '#/ui/use-action';
import { useNetworkStatus } from '#/ui/use-network-status';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Section } from '../kit/Section';
import type { Entity } from './entities';
import { LoadedUnlessRefused } from './LoadedUnlessRefused';
import { COMMERCIAL_SEGMENTS, type CommercialSegment, segmentQuery, setSegment } from './segment';

export function CommercialSegmentCard({ entity }: { entity: Entity }) {
  const { t } = useTranslation('admin');
  const query = useQuery(segmentQuery(entity));
  const isOffline = useNetworkStatus().online === false;
  const [chosen, setChosen] = useState<CommercialSegment | null>(null);
  const [isSaved, setSaved] = useState(false);
  const { run, busy, error } = useAction(
    async (next: CommercialSegment, seen: CommercialSegment) => {
      await setSegment(entity, next, seen);
      setSaved(true);
    },
  );
  return (
    <LoadedUnlessRefused query={query}>
      {(segment) => (
        <Section
          title={t('commercialSegment.title')}
          hint={t('commercialSegment.hint')}
          error={error}
          done={isSaved ? t('commercialSegment.saved') : null}
        >
          {isOffline && <Notice tone="danger" text={t('commercialSegment.offline')} />}
          <ChoiceChips
            label={t('commercialSegment.title')}
            choices={COMMERCIAL_SEGMENTS.map((key) => ({
              key,
              label: t(`commercialSegment.labels.${key}`),
            }))}
            value={segment}
            pending={busy ? chosen : null}
            disabled={isOffline}
            onChange={(next) => {
              setChosen(next);
              setSaved(false);
              void run(next, segment);
            }}
          />
        </Section>
      )}
    </LoadedUnlessRefused>
  );
}
