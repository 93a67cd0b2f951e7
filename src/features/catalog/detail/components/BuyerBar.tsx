/*
 * Draws the buyer's three actions from what the product page hands down. It holds no state: the
 * cart addition and the notify action are created in the page, and contacting the shop is a plain
 * navigation.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { Button } from '#/ui/Button';
import type { Action } from '#/ui/use-action';
import { AddToCartButton } from '../../components/AddToCartButton';
import type { Product } from '../../products';
import type { CartAddition } from '../../use-add-to-cart';
import { BottomBar, barStyles } from './BottomBar';

/** What a visitor does with a product: write to the shop, put it in the cart, show interest. */
export function BuyerBar({
  product,
  isClosed,
  addition,
  notify,
  isNotified,
}: {
  product: Product;
  /** Its shop sells nothing to this buyer now. */
  isClosed: boolean;
  /**
   * The same object that the button in the body receives, so an addition begun in one place shows
   * in the other.
   */
  addition: CartAddition;
  /**
   * Only its run and busy state are used here. The page shows its error, just above this bar.
   */
  notify: Action<[]>;
  /**
   * Turns the button into a lasting confirmation: another icon and title, and no second press.
   */
  isNotified: boolean;
}) {
  const { t } = useTranslation('beauty');
  // A closed shop blocks notifying but not writing, so a buyer can still ask a question. The cart
  // button gets both the stock and the closed state and has no title here, which leaves the width
  // to the other two.
  return (
    <BottomBar>
      <Button
        kind="secondary"
        icon="chatbubble-outline"
        title={t('productDetail.messageButton')}
        aria-label={t('productDetail.messageButtonLabel')}
        onPress={() =>
          router.push({
            pathname: '/(app)/(marketplace)/contact-seller/[productId]',
            params: { productId: product.id },
          })
        }
        style={barStyles.wide}
      />
      <AddToCartButton
        iconOnly
        addition={addition}
        available={product.in_stock}
        isClosed={isClosed}
      />
      <Button
        kind="secondary"
        icon={isNotified ? 'checkmark' : 'notifications-outline'}
        title={t(isNotified ? 'productDetail.notifySent' : 'productDetail.notifyButton')}
        aria-label={t(isNotified ? 'productDetail.notifySent' : 'productDetail.notifyButtonLabel')}
        busy={notify.busy}
        disabled={isNotified || isClosed}
        onPress={notify.run}
        style={barStyles.wide}
      />
    </BottomBar>
  );
}
