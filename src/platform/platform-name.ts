/** How the backend knows this build: in version policies, presence and telemetry. */
export const platformName = 'android';
