import { TitlePage } from '@/shell/navigator/TitlePage';

export default function Page() {
  return <TitlePage title="computerScreen.title" />;
}
