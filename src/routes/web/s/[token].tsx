import { SharedWebLink } from '@/sharing/viewer/SharedWebLink';

export default function Page() {
  return <SharedWebLink kind="chat" />;
}
