export interface WindowOptions {
  /** The host's port: the window shows the page that is served there. */
  port: number;
  width: number;
  height: number;
}

export interface DesktopWindow {
  /** Resolves once the window is gone, whoever closed it. */
  readonly closed: Promise<void>;
  /** Brings the window before all others. */
  focus(): Promise<void>;
  /** Closes the window and lets it write what the page has stored. */
  close(): Promise<void>;
}

/** What the host asks of the desktop. Another shell takes the browser's place by offering the same. */
export interface DesktopShell {
  readonly name: string;
  readonly version: string;
  /** Folder for the log, and for what the window keeps from one start to the next. */
  readonly userDataFolder: string;
  openWindow(options: WindowOptions): Promise<DesktopWindow>;
  showError(title: string, text: string): Promise<void>;
}
