import { TitlePage } from '@/shell/navigator/TitlePage';

export default function Page() {
  return <TitlePage title="tabs.messages" top />;
}
