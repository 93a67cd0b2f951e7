import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { Card } from '#/ui/Card';
import { Icon } from '#/ui/Icon';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { SectionTabs } from '#/ui/SectionTabs';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { PhotoTipList } from './PhotoTips';
import {
  examplePicture,
  PHOTO_EXAMPLES,
  type PhotoExample,
  type PhotoExampleSet,
  type PhotoKind,
  parsePhotoKind,
} from './photo-guidance';

/** How good photos for a scan look, and how bad ones do. */
export function PhotoExamplesScreen() {
  const { t } = useTranslation('scanner');
  const kind = parsePhotoKind(useLocalSearchParams<{ kind?: string }>().kind);
  const [set, setSet] = useState<PhotoExampleSet>('REAL');
  return (
    <Screen title={t('photoExamples.title')} onBack={() => goBackOr('/(app)/(scanner)/hub')}>
      <Txt>{t(`photoExamples.${kind}.intro`)}</Txt>
      <Card>
        <PhotoTipList kind={kind} />
      </Card>
      <SectionTabs
        tabs={[
          { key: 'REAL', label: t('photoExamples.tabReal') },
          { key: 'STUDIO', label: t('photoExamples.tabStudio') },
        ]}
        activeKey={set}
        onChange={setSet}
      />
      {set === 'REAL' && (
        <Txt size="sm" color="textSecondary">
          {t('photoExamples.realNote')}
        </Txt>
      )}
      <View style={styles.grid}>
        {PHOTO_EXAMPLES[kind][set].map((example) => (
          <ExampleCard key={example.key} kind={kind} example={example} />
        ))}
      </View>
    </Screen>
  );
}

function ExampleCard({ kind, example }: { kind: PhotoKind; example: PhotoExample }) {
  const { key, good } = example;
  const picture = resolveStoredImageUrl(examplePicture(kind, example));
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const [isMissing, setMissing] = useState(false);
  const title = t(`photoExamples.${key}.title`);
  const tone = good ? 'success' : 'danger';
  return (
    <View style={styles.example}>
      {picture && !isMissing ? (
        <CachedImage
          source={{ uri: picture }}
          accessibilityLabel={title}
          onError={() => setMissing(true)}
          style={[styles.picture, { backgroundColor: colors.border }]}
        />
      ) : (
        <View style={[styles.picture, styles.missing, { backgroundColor: colors.primaryTint }]}>
          <Icon
            name={kind === 'product' ? 'cube-outline' : 'happy-outline'}
            size={56}
            color={colors.primary}
          />
        </View>
      )}
      <View style={styles.badge}>
        <Icon
          name={good ? 'checkmark-circle' : 'close-circle'}
          size={iconSize.sm}
          color={colors[tone]}
        />
        <Txt size="xs" weight="semibold" color={tone}>
          {t(good ? 'photoExamples.good' : 'photoExamples.avoid')}
        </Txt>
      </View>
      <Txt weight="semibold">{title}</Txt>
      <Txt size="sm" color="textSecondary">
        {t(`photoExamples.${key}.hint`)}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  example: { minWidth: 140, flexBasis: '45%', flexGrow: 1, gap: 2 },
  picture: { width: '100%', aspectRatio: 0.75, borderRadius: radius.lg },
  missing: { alignItems: 'center', justifyContent: 'center' },
  badge: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, marginTop: spacing.xs },
});
