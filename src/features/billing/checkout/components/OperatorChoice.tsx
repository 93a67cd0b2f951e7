/*
 * Lists the operators as a radio group and, below them, the covered share of the fee. The parent
 * holds the choice: a tap reports the network's code, and the chosen network comes back as a prop,
 * from which both the checked row and the percentage follow.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { FieldLabel } from '#/ui/FieldLabel';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import type { PaymentNetwork } from '../operators';
import { resolvePayinFeePercent } from '../payin-fee';
import { Choice } from './Choice';

/** The Mobile Money operators of one country, and the share of the fees that we pay. */
export function OperatorChoice({
  operators,
  chosen,
  amount,
  onChoose,
}: {
  operators: PaymentNetwork[];
  /**
   * Undefined until one is picked: no row is checked then, and the fee is looked up without tiers.
   */
  chosen?: PaymentNetwork;
  /**
   * Used only to find the fee share, not shown here.
   */
  amount: number;
  onChoose: (networkCode: string) => void;
}) {
  const { t } = useTranslation('checkout');
  // Null hides the line about fees, while 0 would still be shown.
  const percent = resolvePayinFeePercent(chosen?.payin_tiers, amount);
  // An operator that requires an OTP stays in the list but cannot be chosen, and its label says
  // why to those who hear it.
  return (
    <View role="radiogroup" aria-label={t('mobileMoney.operatorLabel')} style={styles.operators}>
      <FieldLabel>{t('mobileMoney.operatorLabel')}</FieldLabel>
      {operators.map(({ network_code, network_name, payin_otp_required }) => (
        <Choice
          key={network_code}
          title={network_name}
          label={
            payin_otp_required
              ? `${network_name} — ${t('mobileMoney.operatorUnsupported')}`
              : network_name
          }
          checked={network_code === chosen?.network_code}
          disabled={payin_otp_required}
          onPress={() => onChoose(network_code)}
        />
      ))}
      {percent !== null && (
        <Txt size="sm" color="textSecondary">
          {t('mobileMoney.feeCoveredByBrand', { percent })}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ operators: { gap: spacing.sm } });
