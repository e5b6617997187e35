import { useLocalSearchParams } from 'expo-router';
import { SignedInPage } from '../SignedInPage';
import { safeReturnTo } from '../signInRules';
import { OwnedProfile } from './OwnedProfile';

type ProfileEditorProps = {
  setup?: boolean;
  returnTo?: string;
};

export const ProfileEditor = ({ setup = false, returnTo }: ProfileEditorProps) => (
  <SignedInPage>
    {(user) => <OwnedProfile key={user.id} user={user} setup={setup} returnTo={returnTo} />}
  </SignedInPage>
);

export function ProfileSetup() {
  const { returnTo } = useLocalSearchParams();
  return <ProfileEditor setup returnTo={safeReturnTo(returnTo)} />;
}

export const Profile = () => <ProfileEditor />;
