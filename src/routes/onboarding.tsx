export { Onboarding as default } from '@/shell/launch/OnboardingScreen';
