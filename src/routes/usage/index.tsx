import { TitlePage } from '@/shell/navigator/TitlePage';

export default function Page() {
  return <TitlePage title="billing.usageSection" />;
}
