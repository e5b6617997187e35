import '@expo/metro-runtime';
// Before the router reads it.
import './addresses/firstAddress';
import './startRouter';
