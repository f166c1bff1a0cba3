// What the user asked for on the program's command line.
#pragma once

#include <string>
#include <vector>

struct Options {
  std::string drawing;               // "" = a new one
  std::vector<std::string> scripts;  // worked in order
  std::string save, exported, plain, plot, transcript;
  bool headless = false;
  bool help = false;
};

// Takes the arguments without the program's name. Returns an empty text, or what is wrong with them.
std::string ReadOptions(const std::vector<std::string>& arguments, Options& options);
extern const char* const kUsage;
