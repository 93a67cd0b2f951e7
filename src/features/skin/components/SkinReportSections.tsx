import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { InlineMarkdownText } from '#/features/assistant/markdown/InlineMarkdownText';
import { SectionCard, SignedRow } from '#/features/scanner/result/SectionCard';
import { Card } from '#/ui/Card';
import { BulletItem } from '#/ui/list-items';
import { Txt } from '#/ui/Txt';
import type { NormalizedSkinReport } from '../report';
import { ActivesSection } from './ActivesSection';
import { BrandsSection } from './BrandsSection';
import { DiagnosisSection } from './DiagnosisSection';
import { RoutineSection } from './RoutineSection';

/** The report in cards, each only with something to tell. */
export function SkinReportSections({ report }: { report: NormalizedSkinReport }) {
  const { t } = useTranslation('scanner');
  const { visibleSigns, treatmentGoals, goldenRules } = report;
  return (
    <>
      <DiagnosisSection report={report} />
      {visibleSigns.length > 0 && (
        <SectionCard icon="eye-outline" title={t('skinAnalysis.sections.visibleSigns')}>
          {visibleSigns.map(({ label, detail }, index) => (
            <BulletItem key={index}>
              <Finding title={label} text={detail} />
            </BulletItem>
          ))}
        </SectionCard>
      )}
      {treatmentGoals.length > 0 && (
        <SectionCard icon="flag-outline" title={t('skinAnalysis.sections.treatmentGoals')}>
          {treatmentGoals.map(({ title, detail }, index) => (
            <SignedRow key={index} icon="arrow-forward" color="primary">
              <Finding title={title} text={detail} />
            </SignedRow>
          ))}
        </SectionCard>
      )}
      <ActivesSection report={report} />
      {goldenRules.length > 0 && (
        <SectionCard icon="shield-checkmark-outline" title={t('skinAnalysis.sections.goldenRules')}>
          {goldenRules.map(({ severity, text }, index) => {
            const isForbidden = severity === 'FORBIDDEN';
            const color = isForbidden ? 'danger' : 'warning';
            return (
              <SignedRow
                key={index}
                icon={isForbidden ? 'close-circle' : 'alert-circle'}
                color={color}
              >
                <Txt size="sm" weight="bold" color={color}>
                  {t(`skinAnalysis.ruleSeverity.${severity}`)}
                </Txt>
                <InlineMarkdownText size="sm" text={text} />
              </SignedRow>
            );
          })}
        </SectionCard>
      )}
      <RoutineSection report={report} />
      <BrandsSection options={report.brandOptions} />
      {report.tips.map(({ topic, text }, index) => (
        <Tip key={index} title={t('skinAnalysis.tipTitle', { topic })}>
          <InlineMarkdownText size="sm" text={text} />
        </Tip>
      ))}
    </>
  );
}

function Finding({ title, text }: { title: string; text: string }) {
  return (
    <>
      <Txt size="sm" weight="bold">
        {title}
      </Txt>
      <InlineMarkdownText size="sm" text={text} />
    </>
  );
}

function Tip({ title, children }: { title: string; children: ReactNode }) {
  return (
    <Card highlighted style={styles.tip}>
      <SignedRow icon="bulb" color="primary">
        <Txt heading={2} weight="semibold">
          {title}
        </Txt>
        <View>{children}</View>
      </SignedRow>
    </Card>
  );
}

const styles = StyleSheet.create({ tip: { borderWidth: 0, borderLeftWidth: 4 } });
