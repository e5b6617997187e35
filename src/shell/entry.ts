import '@expo/metro-runtime';
// Before the router reads it.
import './navigator/firstAddress';
import './startRouter';
