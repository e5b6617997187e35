export { ViewerScreen as LaterViewer } from '@/viewer/screen/ViewerScreen';
