/** Phones have all scripts from the start; browsers load the viewer later. */
export { ViewerScreen as LazyViewer } from '@/viewer/screen/ViewerScreen';
