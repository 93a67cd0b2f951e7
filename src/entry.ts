import './platform/built-ins';
import './platform/web-crypto';
import 'expo-router/entry';
