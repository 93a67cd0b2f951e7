/*
 * Gets its screen from `consoleScreen`, which is told it by name.
 */
import { consoleScreen } from '#/admin/console-screen';

export default consoleScreen('AdminAppVersionsScreen');
