export { ViewerScreen as LazyViewer } from '@/viewer/screen/ViewerScreen';
