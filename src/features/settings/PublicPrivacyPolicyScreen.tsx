import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { PrivacyPolicyContent } from './PrivacyPolicyContent';

/** The policy for people who have not signed in. */
export function PublicPrivacyPolicyScreen() {
  return (
    <Screen onBack={() => goBackOr('/')}>
      <PrivacyPolicyContent />
    </Screen>
  );
}
