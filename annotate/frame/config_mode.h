// The mode word of the drawing's settings. While dialogs of drawing names and text styles are open it is 1.
#pragma once

// False: the settings cannot be opened.
bool SetDwgConfigMode(unsigned short mode);

class DwgConfigModeScope {
 public:
  explicit DwgConfigModeScope(unsigned short mode);
  ~DwgConfigModeScope() { SetDwgConfigMode(before_); }
  DwgConfigModeScope(const DwgConfigModeScope&) = delete;

 private:
  unsigned short before_;
};
