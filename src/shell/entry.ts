import '@expo/metro-runtime';
// Must run before the router reads the address.
import './addresses/firstAddress';
import './startRouter';
