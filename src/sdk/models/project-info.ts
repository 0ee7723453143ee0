export interface ProjectInfo {
  id: string;
  name: string;
  logo?: { url: string };
  /** Variables of the theme by name. */
  theme?: Record<string, string>;
  privacyPolicyUrl?: string;
  primaryLanguage?: { code: string };
  languages?: { code: string }[];
  /** The content is to be kept on the device. */
  offline?: boolean;
  maxImageWidth?: number;
  /** Users find the settings of their PIN. */
  usesPinLock?: boolean;
}
