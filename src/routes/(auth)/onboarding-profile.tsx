export { OnboardingProfileScreen as default } from '#/features/auth/onboarding/OnboardingProfileScreen';
