export { AppSiteScreen as default } from '@/work/app-site/AppSiteScreen';
