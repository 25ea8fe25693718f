// Loops of the script language beside the same loops in Lua; ten times its time is the limit.
#include "script/zbscript.h"

#include <benchmark/benchmark.h>

#if __has_include(<lua.hpp>)
#include <lua.hpp>

static void lua(benchmark::State &state, const char *source)
{
    lua_State *const L = luaL_newstate();
    luaL_openlibs(L);
    luaL_loadstring(L, source);
    for (auto _ : state) {
        lua_pushvalue(L, -1);
        if (lua_pcall(L, 0, 0, 0) != LUA_OK)
            state.SkipWithError(lua_tostring(L, -1));
    }
    lua_close(L);
}

BENCHMARK_CAPTURE(lua, additions, R"(
    local x = 0
    repeat
        x = x + 1
    until x >= 1000000
)")
    ->Unit(benchmark::kMillisecond);

BENCHMARK_CAPTURE(lua, texts, R"(
    local n = 0
    local t = ""
    repeat
        t = string.sub("Reise " .. t, 1, 40)
        n = n + 1
    until n >= 100000
)")
    ->Unit(benchmark::kMillisecond);
#endif

static void script(benchmark::State &state, const char *source)
{
    cZBScript script;
    QList<cZBSCommand> commands = script.SplitCommands(QString::fromUtf8(source).replace(u'\n', u'\r'));
    for (auto _ : state) {
        ErrorList errors;
        script.Reset();
        script.Run(commands, errors);
        if (script.error)
            state.SkipWithError(script.errorMsg.toUtf8().constData());
    }
}

BENCHMARK_CAPTURE(script, additions, R"(
    dim x as number
    do
        set x to x + 1
        exitloop(x >= 1000000)
    loop
)")
    ->Unit(benchmark::kMillisecond);

BENCHMARK_CAPTURE(script, texts, R"(
    dim n as number
    dim t as text
    do
        set t to Left("Reise " + t, 40)
        set n to n + 1
        exitloop(n >= 100000)
    loop
)")
    ->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
